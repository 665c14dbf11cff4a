/*
 * Starts a session that binds a new phone number or e-mail address, and returns it so that the
 * caller can cancel it. The callbacks pass through `withCodePage`, whose result is spread into the
 * session. The progress indicator is shown before the start and is dismissed when codes are
 * requested or the session ends.
 */
import { ProgressHud } from '@/component/progress/ProgressHud';
import { AccountType } from '../../../client/AccountType';
import { BindAccountSession } from '../../../verification/accountSessions/BindAccountSession';
import { VerifyCodeAction } from '../../../verification/vocabulary/VerifyCodeAction';
import { type AccountEntry, areaCodeOf } from '../../sign/accountEntry';
import { withCodePage } from '../../verify/codePage';
import { lentToSession } from '../../verify/lentToSession';

interface Binding {
  entry: AccountEntry;
  /** The address that the account has already. Its codes are asked for first. */
  known: { phone: string; email: string };
  onSuccess: () => void;
  onError: (error: unknown) => void;
}

const end = () => ProgressHud.dismiss();

/** Adds a second address to the account, after codes to the first one and to the new one. */
export const bindAccount = ({ entry, known, onSuccess, onError }: Binding) => {
  const { account, accountType } = entry;
  // The new address fills its own slot and the known one the other: for a new phone number,
  // `phone` is `account` and `email` is `known.email`.
  const isPhone = accountType === AccountType.phoneNumber;
  const areaCode = areaCodeOf(entry);
  const lent = withCodePage(
    {
      ...lentToSession(),
      requestPassword: (answer, refusal) => {
        // The first request is answered without asking the user; one that comes with a refusal
        // ends the session.
        if (refusal === undefined) return answer('');
        session.cancel();
        return onError(refusal);
      },
      onCancel: end,
      onSuccess: () => {
        end();
        onSuccess();
      },
      onError: (error) => {
        end();
        onError(error);
      },
    },
    {
      phone: isPhone ? account : known.phone,
      email: isPhone ? known.email : account,
      areaCode,
      action: VerifyCodeAction.accountBind,
    },
  );
  const session = new BindAccountSession({
    ...lent,
    // Must follow the spread to replace the lent callback: progress is dismissed first, then the
    // request is passed on.
    requestVerifyData: (request) => {
      end();
      lent.requestVerifyData?.(request);
    },
  });
  ProgressHud.show();
  session.start({ account, account_type: accountType, ...(areaCode && { area_code: areaCode }) });
  return session;
};
