import Check from 'lucide-react-native/icons/check';
import { Text, View } from 'react-native';
import { lastValueFrom } from 'rxjs';
import type { SignInContext } from '@/account/screens/sign/useSignInContext';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { AlertOb } from '@/component/alert/AlertOb';

/** Shows which option to select in Apple's dialog. Drawn with views, to adapt to language and theme. */
const ShareEmailIllustration = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { velkor } = useTheme();
  return (
    <View aria-hidden style={style.dialog}>
      <View style={[style.choice, style.selected]}>
        <Text style={style.choiceText}>{st('apple_picture_share')}</Text>
        <Check size={16} strokeWidth={2.5} color={velkor} />
      </View>
      <View style={style.choice}>
        <Text style={[style.choiceText, style.quiet]}>{st('apple_picture_hide')}</Text>
      </View>
    </View>
  );
};

/** An invisible character that marks where the highlighted part of the text goes. */
const placeholder = '\u2063';

/** Explains how new users keep receiving emails of the exchange when they sign up with Apple. */
export const ApplePrivateEmail = () => {
  const st = useStr();
  const style = useStyle(styles);
  const [textBefore, textAfter] = st('apple.signup.private.email.content1', { content: placeholder }).split(
    placeholder,
  );
  return (
    <View style={style.notice}>
      <Text style={style.text}>
        {textBefore}
        <Text style={style.highlight}>{st('apple.signup.private.email.content2')}</Text>
        {textAfter}
      </Text>
      <ShareEmailIllustration />
    </View>
  );
};

/** Shows the explanation before Apple's dialog. Resolves to whether the user continues. */
export const askAboutAppleEmail = ({ st }: SignInContext): Promise<boolean> =>
  lastValueFrom(
    AlertOb({
      title: st('sign_up_entrance_apple'),
      content: <ApplePrivateEmail />,
      okText: st('button_continue'),
    }),
    { defaultValue: false },
  );

const styles = createStyles((t) => ({
  notice: { gap: 16 },
  text: { ...font.body, color: t.secondary },
  highlight: { fontWeight: '600', color: t.link },
  dialog: { padding: 12, gap: 8, borderRadius: corner.card, backgroundColor: t.fill },
  choice: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: corner.control,
    borderWidth: 1,
    borderColor: 'transparent',
    backgroundColor: t.card,
  },
  selected: { borderColor: t.velkor },
  choiceText: { flexShrink: 1, ...font.body, color: t.accent },
  quiet: { color: t.secondary },
}));
