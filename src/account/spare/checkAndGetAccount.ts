import { AccountCode, isEmail, isPhoneNumber } from '@/account/errors/inputChecks';
import type { Translate } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';

// Spare: the sign-in forms word their refusals beside the field, not in a toast.

/** The address that a user typed, without what is around it. What can't be one is told, and gives nothing. */
export const checkAndGetAccount = (
  accountCode: AccountCode | undefined,
  input: string,
  translate: Translate,
): string | undefined => {
  const account = input.trim();
  const isForEmail = accountCode ? accountCode === AccountCode.EMAIL : account.includes('@');
  if (isForEmail ? isEmail(account) : isPhoneNumber(account)) return account;
  toast(translate(isForEmail ? 'invalid_username_toast_email' : 'invalid_username_toast_phone'));
  return undefined;
};
