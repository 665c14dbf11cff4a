/*
 * Shows guests a picture with a welcome text, and below it the two ways into an account. Both
 * buttons only navigate, and no state is kept here.
 */
import { Text, View } from 'react-native';
import { GotoSignPage, GotoSignUpPage } from '@/account/state/signNavigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { WelcomePicture } from './WelcomePicture';

const Welcome = () => {
  const st = useStr();
  const style = useStyle(styles);
  // The second text is nested in the first, so that both wrap as one paragraph. The space is
  // written out because JSX drops the line break between them.
  return (
    <View style={style.welcome}>
      <WelcomePicture />
      <Text style={style.title}>{st('home_login_welcome')}</Text>
      <Text style={style.text}>
        {`${st('home_login_common_text1')} `}
        <Text style={style.end}>{st('home_login_common_text2')}</Text>
      </Text>
    </View>
  );
};

/** Top of the home page for guests, with buttons to sign up and sign in. */
export const GuestTop = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.top}>
      <Welcome />
      <View style={style.buttons}>
        <VButton
          type={VButtonType.primary}
          text={st('user_center_sign_up')}
          onPress={() => GotoSignUpPage({})}
          style={style.main}
        />
        <VButton text={st('word_sign_in')} onPress={() => GotoSignPage()} style={style.other} />
      </View>
    </View>
  );
};

/**
 * `flexGrow` shares out only the spare width: natural widths of 120 and 80 in a row of 300 leave
 * 88 after the gap, so the buttons get 186 and 102. In `title`, `fontWeight` follows the spread
 * font so that it wins.
 */
const styles = createStyles((t) => ({
  top: { paddingHorizontal: 16 },
  welcome: { alignItems: 'center', paddingHorizontal: 8 },
  title: {
    marginTop: 4,
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    textAlign: 'center',
  },
  text: { marginTop: 8, ...font.large, color: t.secondary, textAlign: 'center' },
  end: { fontWeight: '600', color: t.link },
  // The buttons wrap if texts are long or the font is large.
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 12, marginTop: 20 },
  main: { flexGrow: 3 },
  other: { flexGrow: 1 },
}));
