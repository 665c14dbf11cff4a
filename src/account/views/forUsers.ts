import { accountInfo } from '@/account/state/accountInfo';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { askToSignIn } from './askToSignIn';

/** Wraps an action for signed-in users. Guests are asked to sign in, with the given reason. */
export const requireSignInFor = (reason: PlainMessageId) => (action: () => unknown) => () => {
  if (accountInfo.read().userId) void action();
  else askToSignIn($st(reason));
};
