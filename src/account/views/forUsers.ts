import { accountInfo } from '@/account/state/accountInfo';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { askToSignIn } from './askToSignIn';

/** Makes presses for users only: guests are asked to sign in, and told what for. */
export const requireSignInFor = (reason: PlainMessageId) => (act: () => unknown) => () => {
  if (accountInfo.read().userId) void act();
  else askToSignIn($st(reason));
};
