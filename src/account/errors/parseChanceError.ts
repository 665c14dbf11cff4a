import type { Translate } from '@/base/texts/translate';
import {
  countedErrorCodes,
  isLocked,
  isTimeOutError,
  primitiveErrorText,
  readFailure,
} from './accountFailure';
import { lockTimeText } from './lockTimeText';
import { parseErrorTips } from './parseErrorTips';

/** Returned instead of a text if the account is locked. Callers then show the sheet for locked accounts. */
export const LOCK_ACCOUNT_STR = 'ACCOUNT_LOCKED';

/** Seconds for which an account is locked, if the server omits the time. */
const defaultLockTime = 1800;

/**
 * Text for a failed account operation. If the server counts the attempts, as for wrong passwords, the text ends with the user's
 * remaining chances: "The password is wrong. 2 attempts left before …". Returns `LOCK_ACCOUNT_STR` for locked accounts.
 */
export const parseChanceError = (translate: Translate, failure: unknown, isSignIn = false): string => {
  const primitiveText = primitiveErrorText(failure);
  if (primitiveText !== undefined) return primitiveText;
  const { code, attemptsLeft = -1, lockTime = defaultLockTime } = readFailure(failure);
  if (isLocked(failure)) return LOCK_ACCOUNT_STR;
  const isCounted = countedErrorCodes.has(code);
  const text = parseErrorTips(translate, failure, isSignIn);
  if (!isCounted || attemptsLeft < 0 || isTimeOutError(failure)) return text;

  const values = { count: attemptsLeft, time: lockTimeText(translate, lockTime) };
  const signInAttemptsText = translate('account_chance_error_signIn', values);
  const attemptsText = isSignIn ? signInAttemptsText : translate('account_chance_error_other', values);
  // Texts from the server may already contain the sentence for sign-ins, also after other operations: don't repeat it.
  return text.replace(signInAttemptsText, () => '') + attemptsText;
};
