import type { Translate } from '@/base/texts/translate';
import {
  countedErrorCodes,
  isLocked,
  isTimeOutError as isSessionExpired,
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
  const { code, attemptsLeft, lockTime = defaultLockTime } = readFailure(failure);
  if (isLocked(failure)) return LOCK_ACCOUNT_STR;
  const text = parseErrorTips(translate, failure, isSignIn);
  // Such an error can have the code of a wrong input, but its text asks the user to start again, and not to correct the input.
  if (isSessionExpired(failure)) return text;
  const isCounted = countedErrorCodes.has(code) && attemptsLeft !== undefined && attemptsLeft >= 0;
  if (!isCounted) return text;

  const values = { count: attemptsLeft, time: lockTimeText(translate, lockTime) };
  const signInAttemptsText = translate('account_chance_error_signIn', values);
  const attemptsText = isSignIn ? signInAttemptsText : translate('account_chance_error_other', values);
  // The server's own texts may already contain the sentence for sign-ins, whatever the operation was. It is replaced.
  return text.replace(signInAttemptsText, '') + attemptsText;
};
