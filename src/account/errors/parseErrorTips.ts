import { ErrorManager } from '@/base/error/ErrorManager';
import type { Translate } from '@/base/texts/translate';
import { isLocked, isTimeOutError, primitiveErrorText, readFailure } from './accountFailure';
import { lockedText } from './lockedText';

/**
 * The text of a failed account operation, with the id `account_error_CODE`. Sign-ins use `account_error_signIn_CODE` if the text
 * must not reveal which value was wrong.
 */
export const parseErrorTips = (translate: Translate, failure: unknown, isSignIn = false): string => {
  const primitiveText = primitiveErrorText(failure);
  if (primitiveText !== undefined) return primitiveText;
  if (isTimeOutError(failure)) return translate('account_session_timeout');
  // The text of its code would say that the last input was wrong, even if there was none.
  if (isLocked(failure)) return lockedText(translate, failure, isSignIn);
  const { code } = readFailure(failure);
  const textOrEmpty = (id: string) => translate(id, undefined, '');
  // The server's message must not be passed to `translate`, which would interpret braces in it as placeholders.
  return (
    (isSignIn && textOrEmpty(`account_error_signIn_${code}`)) ||
    textOrEmpty(`account_error_${code}`) ||
    ErrorManager.localizeError(failure).message
  );
};
