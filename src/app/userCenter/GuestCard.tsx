/*
 * Draws a heading and two buttons that lead to signing in and signing up; it doesn't check for an
 * account itself, so the page around it must decide when to show it.
 */
import { Text, View } from 'react-native';
import { GotoSignPage, GotoSignUpPage } from '@/account/state/signNavigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';

/** Shown to guests instead of an account, with buttons to sign in or up. */
export const GuestCard = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.card}>
      <Text role="heading" style={style.title}>
        {st('user_center_guest_title')}
      </Text>
      <VButton block type={VButtonType.primary} text={st('word_sign_in')} onPress={() => GotoSignPage()} />
      <VButton block text={st('user_center_sign_up')} onPress={() => GotoSignUpPage({})} />
    </View>
  );
};

/**
 * `GuestCard` reads this constant only when it renders, after the whole module has run, so it can
 * be declared below.
 */
const styles = createStyles((t) => ({
  card: { padding: 16, gap: 12 },
  title: { ...font.title, fontWeight: '600', color: t.accent },
}));
