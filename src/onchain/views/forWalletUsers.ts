import { accountInfo } from '@/account/state/accountInfo';
import { askToSignIn } from '@/account/views/askToSignIn';
import { $st } from '@/base/texts/translate';

/** Does it for users, and asks guests to sign in. */
export const forWalletUsers = (act: () => unknown) => () => {
  if (accountInfo.read().userId) void act();
  else askToSignIn($st('onchain_sign_in'));
};
