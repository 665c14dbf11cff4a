import type { Translate } from '@/base/texts/translate';
import { isTimeOutError, primitiveErrorText, readFailure } from './accountFailure';
import { lockTimeText } from './lockTimeText';
import { parseErrorTips } from './parseErrorTips';

/** Returned instead of a text if the account is locked. Callers then show the sheet for locked accounts. */
export const LOCK_ACCOUNT_STR = 'ACCOUNT_LOCKED';

const countingCodes = new Set([-109903, -8209, -5203, -5207, -4212, -4201, -4209]);
const lockedCodes = new Set([-1009, -109907]);

/** Too many wrong codes lock the account, which then rejects correct codes too. */
export const isLocked = (failure: unknown): boolean => {
  const { code, attemptsLeft } = readFailure(failure);
  return lockedCodes.has(code) || (countingCodes.has(code) && attemptsLeft === 0);
};

const defaultLockTime = 1800;

/** The error text, followed by the remaining attempts. */
export const parseChanceError = (translate: Translate, failure: unknown, isSignIn = false): string => {
  const plain = primitiveErrorText(failure);
  if (plain !== undefined) return plain;
  const { code, attemptsLeft = -1, lockTime = defaultLockTime } = readFailure(failure);
  if (isLocked(failure)) return LOCK_ACCOUNT_STR;
  const isCounted = countingCodes.has(code);
  const text = parseErrorTips(translate, failure, isSignIn);
  if (!isCounted || attemptsLeft < 0 || isTimeOutError(failure)) return text;

  const values = { count: attemptsLeft, time: lockTimeText(translate, lockTime) };
  const signInAttemptsText = translate('account_chance_error_signIn', values);
  const attemptsText = isSignIn ? signInAttemptsText : translate('account_chance_error_other', values);
  return text.replace(signInAttemptsText, () => '') + attemptsText;
};
