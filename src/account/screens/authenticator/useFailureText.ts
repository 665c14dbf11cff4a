import { LOCK_ACCOUNT_STR, parseChanceError } from '@/account/errors/parseChanceError';
import { AccountLockedSheet as showAccountLocked } from '@/account/screens/verify/AccountLockedSheet';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { useStr } from '@/base/texts/translate';
import { useDateFormatter } from '@/network/date/DateFormatter';

/**
 * Returns a function that returns the text of an error. For locked accounts, it opens a sheet instead, whose text depends on
 * whether the user was signing in.
 */
export const useFailureText = (action: VerifyCodeAction) => {
  const st = useStr();
  const dates = useDateFormatter();
  return (failure: unknown): string | undefined => {
    const text = parseChanceError(st, failure);
    if (text !== LOCK_ACCOUNT_STR) return text;
    showAccountLocked(st, failure, action, dates);
    return undefined;
  };
};
