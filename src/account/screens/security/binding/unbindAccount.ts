import { AccountType } from '@/account/client/AccountType';
import { accountErrors } from '@/account/errors/accountErrors';
import { codeSession } from '@/account/screens/verify/session/codeSession';
import { VerifyPageFrom } from '@/account/screens/verify/VerifyPageFrom';
import { AccountUnBindSession } from '@/account/verification/accountSessions';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';

interface Unbinding {
  bindType: AccountType;
  /** Full addresses, not masked ones. The phone number includes its area code. */
  phone: string;
  email: string;
  onSuccess: () => void;
  onEnd: () => void;
}

/** Removes the second address from the account, after verification codes. */
export const unbindAccount = ({ bindType, phone, email, onSuccess, onEnd }: Unbinding) => {
  const session = codeSession(
    AccountUnBindSession,
    {
      pageFrom: VerifyPageFrom.accountUnBind,
      phone,
      email,
      action: VerifyCodeAction.account_unbind,
      cancel: () => session.cancel(),
    },
    { onSuccess, onEnd, onError: (error) => toast(accountErrors.parseErrorTips($st, error)) },
  );
  session.start(bindType === AccountType.phoneNumber ? phone : email, bindType);
  return session;
};
