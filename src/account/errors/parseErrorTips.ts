import { ErrorManager } from '@/base/error/ErrorManager';
import type { Translate } from '@/base/texts/translate';
import { isTimeOutError, plainTextOf, readFailure } from './accountFailure';

/**
 * The message of a failed account operation. Its text has the id "account_error_" and the code, or "account_error_signIn_" and
 * the code if a sign-in must not reveal which of two values was wrong.
 */
export const parseErrorTips = (translate: Translate, failure: unknown, isSignIn = false): string => {
  const plain = plainTextOf(failure);
  if (plain !== undefined) return plain;
  if (isTimeOutError(failure)) return translate('account_session_timeout');
  const { code } = readFailure(failure);
  const own = (id: string) => translate(id, undefined, '');
  // The server's message is no template: it is shown as it is.
  return (
    (isSignIn && own(`account_error_signIn_${code}`)) ||
    own(`account_error_${code}`) ||
    ErrorManager.localizeError(failure).message
  );
};
