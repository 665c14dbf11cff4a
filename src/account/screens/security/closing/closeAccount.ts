import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { codeSession } from '@/account/screens/verify/session/codeSession';
import { AccountManager } from '@/account/signedIn/AccountManager';
import type { AccountInfo } from '@/account/state/accountInfo';
import { displayAccount, findAccount } from '@/account/state/displayAccount';
import { AccountCloseSession } from '@/account/verification/accountSessions';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';

/** The account is gone on the server: the phone forgets it as well. */
const leave = () => {
  AccountManager.shared.signOut().subscribe();
  navigate('main');
  toast($st('close_account_done'), 4000);
};

/** Closes the account for good, after its codes and a last question on the page for them. */
export const closeAccount = (account: AccountInfo, onEnd: () => void) => {
  const session = codeSession(
    AccountCloseSession,
    {
      action: VerifyCodeAction.close_user,
      phone: findAccount(account.accounts, 'phone_number'),
      email: findAccount(account.accounts, 'email'),
    },
    { onSuccess: leave, onEnd, onError: (error) => toast(parseErrorTips($st, error), 4000) },
  );
  session.start(displayAccount(account));
  return session;
};
