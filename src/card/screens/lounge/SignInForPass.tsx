import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { useStr } from '@/base/texts/translate';
import { GoldButton } from '@/card/views/gold/GoldButton';

/** Sign-in button for guests, who have neither credits nor passes. */
export const SignInForPass = () => (
  <GoldButton title={useStr()('word_sign_in')} onPress={() => GotoSignInOrSignUpPage()} />
);
