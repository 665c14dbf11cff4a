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
const wrongSentCode = -4209;

/** A refusal in words, with the attempts that are left where the page tells the whole outcome. */
const codeRefusalText = (failure: unknown, action: VerifyCodeAction, isKeptOpen: boolean): string => {
  if (!isKeptOpen || action === VerifyCodeAction.accountBind) return parseErrorTips($st, failure);
  return parseChanceError($st, failure, action === VerifyCodeAction.login);
};

export interface Refusal {
  errors: CodeErrors;
  /** Whose codes can't be the right ones: the others stay, as the user would only type the same again. */
  doubted: CodeField[];
  isLocked: boolean;
  /** The session is over on the server's side. */
  isTimeOut: boolean;
}

const findDoubted = (failure: unknown, fields: CodeField[]): CodeField[] => {
  // Nothing is wrong with a code that did not arrive.
  if (isLostRequest(failure)) return [];
  const { code } = readFailure(failure);
  const meant = fields.filter((field) => {
    if (code === wrongAuthenticatorCode) return field === 'verify_otp';
    return code === wrongSentCode && field !== 'verify_otp';
  });
  return meant.length ? meant : fields;
};

/** Why the answer before was refused, beside the field that it is about. */
export const readRefusal = (
  failure: unknown,
  fields: CodeField[],
  action: VerifyCodeAction,
  isKeptOpen = false,
): Refusal | undefined => {
  if (!failure) return undefined;
  const doubted = findDoubted(failure, fields);
  const refused = codeRefusalText(failure, action, isKeptOpen);
  // Nobody tells which of them is meant.
  const text =
    doubted.length > 1
      ? refused.replace($st(`account_error_${wrongSentCode}`), () => $st('verify_one_code_wrong'))
      : refused;
  const isLocked = text === LOCK_ACCOUNT_STR;
  const [place = 'form'] = doubted.length === 1 ? doubted : [];
  return {
    errors: isLocked ? {} : { [place]: text },
    // A step that leaves a choice can be answered with two codes.
    doubted: doubted.includes('choice') ? [...doubted, 'choiceEmail'] : doubted,
    isLocked,
    isTimeOut: isTimeOutError(failure),
  };
};
