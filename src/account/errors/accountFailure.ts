import { toOptionalNumber } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

/** The parts of an error from which its text is derived. */
export const readFailure = (failure: unknown) => {
  const { code, message, data } = isRecord(failure) ? failure : {};
  const { un_used, incr_ex } = isRecord(data) ? data : {};
  return {
    code: Number(code),
    message: typeof message === 'string' ? message : '',
    /** Undefined if the server doesn't count attempts. */
    attemptsLeft: toOptionalNumber(un_used),
    /** Seconds until the account is unlocked, if no attempts are left. */
    lockTime: toOptionalNumber(incr_ex),
  };
};

/** Errors with which the server can send the number of remaining attempts, such as a wrong password (-4201) or code (-4209). */
export const countedErrorCodes = new Set([-109903, -8209, -5203, -5207, -4212, -4201, -4209]);
const lockedErrorCodes = new Set([-1009, -109907]);

/** Too many wrong codes lock the account, which then rejects correct codes too. */
export const isLocked = (failure: unknown): boolean => {
  const { code, attemptsLeft } = readFailure(failure);
  return lockedErrorCodes.has(code) || (countedErrorCodes.has(code) && attemptsLeft === 0);
};

/**
 * Error text for failures that are no objects: some are a text already, and some are missing. Undefined for all others, whose text
 * callers derive from `readFailure`.
 */
export const primitiveErrorText = (failure: unknown): string | undefined => {
  if (failure === undefined || failure === null) return 'Unknown error';
  return typeof failure === 'string' ? failure : undefined;
};

/** The session of the account service has expired: the user must start again. */
export const isTimeOutError = (failure: unknown): boolean =>
  readFailure(failure).message.startsWith('session not existed');

/** Codes of errors that forms show next to the field. */
export const unknownAccount = -2002;
export const wrongPassword = -4201;
/** The bot check failed. */
export const captchaFailed = -109906;
