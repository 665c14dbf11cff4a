import { Text, View } from 'react-native';
import { lastValueFrom } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { CommonAlertSheet } from '@/component/alert/commonAlert';
import type { SignTools } from '../../sign/useSignTools';
import { ShareEmailPicture } from './ShareEmailPicture';

const mark = '\u2063';

/** Tells new users how to keep the exchange's e-mails coming when they sign up with Apple. */
export const ApplePrivateEmail = () => {
  const st = useStr();
  const style = useStyle(styles);
  const [before, after] = st('apple.signup.private.email.content1', { content: mark }).split(mark);
  return (
    <View style={style.notice}>
      <Text style={style.text}>
        {before}
        <Text style={style.highlight}>{st('apple.signup.private.email.content2')}</Text>
        {after}
      </Text>
      <ShareEmailPicture />
    </View>
  );
};

/** Before Apple asks its user which address to give: whether they want to go on. */
export const askAboutAppleEmail = async ({ sheet, st, theme }: SignTools): Promise<boolean> => {
  const answer = await lastValueFrom(
    CommonAlertSheet(
      sheet,
      st('sign_up_entrance_apple'),
      <ApplePrivateEmail />,
      st,
      theme,
      st('button_cancel'),
      st('button_continue'),
      [400],
    ),
    { defaultValue: '0' },
  );
  return answer === '1';
};

const styles = createStyles((t) => ({
  notice: { gap: 16 },
  text: { fontSize: 14, lineHeight: 20, color: t.secondary },
  highlight: { fontWeight: '600', color: t.link },
}));
