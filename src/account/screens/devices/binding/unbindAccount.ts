import { $st } from '@/app/base/texts/translate';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import { AccountType } from '../../../client/AccountType';
import { accountErrors } from '../../../errors/accountErrors';
import { AccountUnBindSession } from '../../../verification/accountSessions/AccountUnBindSession';
import { VerifyCodeAction } from '../../../verification/vocabulary/VerifyCodeAction';
import { withCodePage } from '../../verify/codePage';
import { lentToSession } from '../../verify/lentToSession';
import { VerifyPageFrom } from '../../verify/VerifyPageFrom';

interface Unbinding {
  bindType: AccountType;
  /** The whole phone number with its area code, and the whole e-mail address. */
  phone: string;
  email: string;
  onSuccess: () => void;
}

const end = () => ProgressHud.dismiss();

/** Takes the second address off the account, after the codes that prove who the user is. */
export const unbindAccount = ({ bindType, phone, email, onSuccess }: Unbinding) => {
  const fail = (error: unknown) => {
    end();
    toast(accountErrors.parseErrorTips($st, error));
  };
  const lent = withCodePage(
    {
      ...lentToSession(),
      // Codes are the proof here. A server that insists on the password has refused the request.
      requestPassword: (answer, refusal) => {
        if (refusal === undefined) return answer('');
        session.cancel();
        return fail(refusal);
      },
      onCancel: end,
      onSuccess: () => {
        end();
        onSuccess();
      },
      onError: fail,
    },
    {
      pageFrom: VerifyPageFrom.accountUnBind,
      phone,
      email,
      action: VerifyCodeAction.account_unbind,
      cancel: () => session.cancel(),
    },
  );
  const session = new AccountUnBindSession({
    ...lent,
    requestVerifyData: (request) => {
      end();
      lent.requestVerifyData?.(request);
    },
  });
  ProgressHud.show();
  session.start(bindType === AccountType.phoneNumber ? phone : email, bindType);
  return session;
};
