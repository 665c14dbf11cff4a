import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { useStr } from '@/base/texts/translate';
import { GoldButton } from '@/card/views/gold/GoldButton';

/** Credits and passes belong to somebody: the way there for a guest. */
export const SignInForPass = () => (
  <GoldButton title={useStr()('word_sign_in')} onPress={() => GotoSignInOrSignUpPage()} />
);
