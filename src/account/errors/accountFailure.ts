import { countOf } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

/** The parts of a failure that its text depends on. */
export const readFailure = (failure: unknown) => {
  const { code, message, data } = isRecord(failure) ? failure : {};
  const { un_used, incr_ex } = isRecord(data) ? data : {};
  return {
    code: Number(code),
    message: typeof message === 'string' ? message : '',
    /** How often the user may still try; nothing where tries are not counted. */
    attemptsLeft: countOf(un_used),
    /** For how long the account is locked when none is left, in seconds. */
    lockTime: countOf(incr_ex),
  };
};

/** What every text function says of a failure that is no record. */
export const plainTextOf = (failure: unknown): string | undefined => {
  if (failure === undefined || failure === null) return 'Unknown error';
  return typeof failure === 'string' ? failure : undefined;
};

/** The account service has ended the conversation: the user must begin again. */
export const isTimeOutError = (failure: unknown): boolean =>
  readFailure(failure).message.startsWith('session not existed');

/** Refusals that a form shows at the field they are about. */
export const unknownAccount = -2002;
export const wrongPassword = -4201;
/** The user has not shown that a person is at work. */
export const personDoubted = -109906;
