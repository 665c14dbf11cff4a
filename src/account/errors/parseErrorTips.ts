import { ErrorManager } from '@/base/error/ErrorManager';
import type { Translate } from '@/base/texts/translate';
import { isTimeOutError, personDoubted, plainTextOf, readFailure } from './accountFailure';

/**
 * What a user is told of a failed account operation. The texts are called "account_error_" and the code; where a
 * sign-in must not tell which of two things was wrong, it has its own, "account_error_signIn_" and the code.
 */
export const parseErrorTips = (translate: Translate, failure: unknown, isSignIn = false): string => {
  const plain = plainTextOf(failure);
  if (plain !== undefined) return plain;
  if (isTimeOutError(failure)) return translate('account_session_timeout');
  const { message, ...read } = readFailure(failure);
  // A widget that the user has closed gives a word of its own, in English.
  const code = message.startsWith('HCaptcha ') ? personDoubted : read.code;
  const own = (id: string) => translate(id, undefined, '');
  // The server's own words are no template: they are shown as they are.
  return (
    (isSignIn && own(`account_error_signIn_${code}`)) ||
    own(`account_error_${code}`) ||
    ErrorManager.localizeError(failure).message
  );
};
