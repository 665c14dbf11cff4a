import { accountInfo } from '@/account/state/accountInfo';
import { askToSignIn } from '@/account/views/askToSignIn';
import { $st } from '@/base/texts/translate';

/** Does what only users can do; guests are asked to sign in. */
export const forUsers = (act: () => void) => () =>
  accountInfo.read().userId ? act() : askToSignIn($st('community_sign_in'));
