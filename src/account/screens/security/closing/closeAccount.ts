import { navigate } from '@/app/base/route/navigation';
import { $st } from '@/app/base/texts/translate';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import { parseErrorTips } from '../../../errors/parseErrorTips';
import { AccountManager } from '../../../manager/AccountManager';
import type { AccountInfo } from '../../../state/accountInfo';
import { displayAccount, findAccount } from '../../../state/displayAccount';
import { AccountCloseSession } from '../../../verification/accountSessions/AccountCloseSession';
import { VerifyCodeAction } from '../../../verification/vocabulary/VerifyCodeAction';
import { sessionLoans } from '../../sign/sessionLoans';
import { withCodePage } from '../../verify/codePage';

const end = () => ProgressHud.dismiss();

const fail = (error: unknown) => {
  end();
  toast(parseErrorTips($st, error), 4000);
};

/** The account is gone on the server: the phone forgets it as well. */
const leave = () => {
  end();
  AccountManager.shared.signOut().subscribe();
  navigate('main');
  toast($st('close_account_done'), 4000);
};

/** Closes the account for good, after its codes and a last question on the page for them. */
export const closeAccount = (account: AccountInfo) => {
  const lent = withCodePage(
    {
      ...sessionLoans(),
      // Codes are the proof here. A server that insists on the password has refused the request.
      requestPassword: (answer, refusal) => {
        if (refusal === undefined) return answer('');
        session.cancel();
        return fail(refusal);
      },
      onCancel: end,
      onSuccess: leave,
      onError: fail,
    },
    {
      action: VerifyCodeAction.close_user,
      phone: findAccount(account.accounts, 'phone_number'),
      email: findAccount(account.accounts, 'email'),
    },
  );
  const session = new AccountCloseSession({
    ...lent,
    requestVerifyData: (request) => {
      end();
      lent.requestVerifyData?.(request);
    },
  });
  ProgressHud.show();
  session.start(displayAccount(account));
  return session;
};
