import { isTimeOutError, readFailure } from '@/account/errors/accountFailure';
import { LOCK_ACCOUNT_STR, parseChanceError } from '@/account/errors/parseChanceError';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { isLostRequest } from '@/account/protocol/retryableFailures';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { $st } from '@/base/texts/translate';
import type { CodeField } from './codeAnswer';

/** What is wrong with each field; "form" where nobody knows which of them is meant. */
export type CodeErrors = Partial<Record<CodeField | 'form', string>>;

export const wrongAuthenticatorCode = -4212;

/** A refusal in words, with the attempts that are left where the page tells the whole outcome. */
const codeRefusalText = (failure: unknown, action: VerifyCodeAction, isKeptOpen: boolean): string => {
  if (!isKeptOpen || action === VerifyCodeAction.accountBind) return parseErrorTips($st, failure);
  return parseChanceError($st, failure, action === VerifyCodeAction.login);
};

export interface Refusal {
  errors: CodeErrors;
  isLocked: boolean;
  /** The session is over on the server's side. */
  isTimeOut: boolean;
}

const placeOf = (failure: unknown, fields: CodeField[]): CodeField | 'form' => {
  // Nothing is wrong with a code that did not arrive.
  if (isLostRequest(failure)) return 'form';
  if (readFailure(failure).code === wrongAuthenticatorCode && fields.includes('verify_otp'))
    return 'verify_otp';
  const [first = 'form'] = fields;
  return fields.length === 1 ? first : 'form';
};

/** Why the answer before was refused, beside the field that it is about. */
export const readRefusal = (
  failure: unknown,
  fields: CodeField[],
  action: VerifyCodeAction,
  isKeptOpen = false,
): Refusal | undefined => {
  if (!failure) return undefined;
  const text = codeRefusalText(failure, action, isKeptOpen);
  const isLocked = text === LOCK_ACCOUNT_STR;
  return {
    errors: isLocked ? {} : { [placeOf(failure, fields)]: text },
    isLocked,
    isTimeOut: isTimeOutError(failure),
  };
};
