import { AccountType } from '@/account/client/AccountType';
import { accountErrors } from '@/account/errors/accountErrors';
import { codeSession } from '@/account/screens/verify/session/codeSession';
import { VerifyPageFrom } from '@/account/screens/verify/VerifyPageFrom';
import { AccountUnBindSession } from '@/account/verification/accountSessions';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';

interface Unbinding {
  /** The address to remove. */
  bindType: AccountType;
  /** Full addresses, not masked ones. The phone number includes its area code. */
  phone: string;
  email: string;
  onSuccess: () => void;
  /** Called before `onSuccess`, and after errors or if the user cancels. */
  onEnd: () => void;
}

/** Removes the phone number or email address that was added to the account after the sign-up, once codes are verified. */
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
