import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { codeSession } from '@/account/screens/verify/session/codeSession';
import { AccountManager } from '@/account/signedIn/AccountManager';
import type { AccountInfo } from '@/account/state/accountInfo';
import { displayAccount, findAddress } from '@/account/state/displayAccount';
import { AccountCloseSession } from '@/account/verification/accountSessions';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';

/** The server has closed the account: sign out on this device too. */
const signOutThisDevice = () => {
  AccountManager.shared.signOut().subscribe();
  navigate('main');
  toast($st('close_account_done'), 4000);
};

/**
 * Closes the account permanently. Before that, the code page asks for verification codes and a final confirmation. Pass the session
 * to `useSession`, which cancels it when the page is closed.
 */
export const closeAccount = (
  account: AccountInfo,
  callbacks: Pick<Parameters<typeof codeSession>[2], 'onEnd' | 'findObstacle'>,
) => {
  const session = codeSession(
    AccountCloseSession,
    {
      action: VerifyCodeAction.close_user,
      phone: findAddress(account.accounts, 'phone_number'),
      email: findAddress(account.accounts, 'email'),
    },
    {
      ...callbacks,
      onSuccess: signOutThisDevice,
      onError: (error) => toast(parseErrorTips($st, error), 4000),
    },
  );
  // The request contains the account's email address or, if it has none, its phone number.
  session.start(displayAccount(account));
  return session;
};
