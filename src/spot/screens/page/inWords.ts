import { ErrorManager } from '@/base/error/ErrorManager';

/** Runs a check. Its refusal is told in words alone: support knows nothing of codes that never reach a server. */
export const inWords = <Result>(check: () => Result): Result => {
  try {
    return check();
  } catch (error) {
    throw new Error(ErrorManager.localizeError(error).message, { cause: error });
  }
};
