import { AccountType } from '@/account/client/AccountType';
import { type AccountEntry, areaCodeOf } from '@/account/screens/sign/accountEntry';
import { codeSession } from '@/account/screens/verify/session/codeSession';
import { BindAccountSession } from '@/account/verification/accountSessions';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';

interface Binding {
  entry: AccountEntry;
  /** The account's phone number and email address; the missing one is empty. The existing one is verified first. */
  known: { phone: string; email: string };
  onSuccess: () => void;
  onError: (error: unknown) => void;
  /** Called before `onSuccess` and `onError`, and when the user cancels. */
  onEnd: () => void;
}

/** Adds a second address to the account, after verifying the existing and the new one. */
export const bindAccount = ({ entry, known, ...outcome }: Binding) => {
  const { account, accountType } = entry;
  const isPhone = accountType === AccountType.phoneNumber;
  const areaCode = areaCodeOf(entry);
  const session = codeSession(
    BindAccountSession,
    {
      phone: isPhone ? account : known.phone,
      email: isPhone ? known.email : account,
      areaCode,
      action: VerifyCodeAction.accountBind,
    },
    outcome,
  );
  session.start({ account, account_type: accountType, ...(areaCode && { area_code: areaCode }) });
  return session;
};
