// Spare: not used at present. The sign-in forms show errors next to the field, not in a toast.

import { AccountCode, isEmail, isPhoneNumber } from '@/account/errors/inputChecks';
import type { Translate } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';

/** Returns the trimmed phone number or e-mail address. If it is invalid, a toast is shown and the result is undefined. */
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
