import { LOCK_ACCOUNT_STR, parseChanceError } from '@/account/errors/parseChanceError';
import { AccountLockedSheet } from '@/account/screens/verify/AccountLockedSheet';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { useStr } from '@/base/texts/translate';
import { useDateFormatter } from '@/network/date/DateFormatter';

/** Returns the text of an error. For locked accounts, opens a sheet, which explains a locked `login` differently. */
export const useFailureText = (action: VerifyCodeAction) => {
  const st = useStr();
  const dates = useDateFormatter();
  return (failure: unknown): string | undefined => {
    const text = parseChanceError(st, failure);
    if (text !== LOCK_ACCOUNT_STR) return text;
    AccountLockedSheet(st, failure, action, dates);
    return undefined;
  };
};
