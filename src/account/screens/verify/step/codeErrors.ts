import { isTimeOutError, readFailure } from '@/account/errors/accountFailure';
import { LOCK_ACCOUNT_STR, parseChanceError } from '@/account/errors/parseChanceError';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { isLostRequest } from '@/account/protocol/retryableFailures';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { $st } from '@/base/texts/translate';
import type { CodeField } from './codeAnswer';

/** Errors by field. "form" for errors that don't belong to a single field. */
export type CodeErrors = Partial<Record<CodeField | 'form', string>>;

/** Error code for a wrong code of the authenticator app, whose field is `verify_otp`. */
export const wrongAuthenticatorCode = -4212;
/** Error code for a wrong code that was sent by email or SMS. */
const wrongSentCode = -4209;

/**
 * Describes a rejected code. If the page stays open, the text contains the remaining attempts, or is `LOCK_ACCOUNT_STR` after the
 * last one. Neither applies while the user adds an email address or phone number to the account (`accountBind`).
 */
const codeRejectionText = (failure: unknown, action: VerifyCodeAction, isKeptOpen: boolean): string => {
  if (!isKeptOpen || action === VerifyCodeAction.accountBind) return parseErrorTips($st, failure);
  // For sign-ins, the last argument selects texts of their own.
  return parseChanceError($st, failure, action === VerifyCodeAction.login);
};

export interface CodeRejection {
  errors: CodeErrors;
  /** Fields whose codes may be wrong and are cleared. The others keep their input. */
  suspectFields: CodeField[];
  /** Too many wrong codes have locked the account. The page shows a sheet for it, so `errors` is empty. */
  isLocked: boolean;
  /** The session has expired on the server. */
  isTimeOut: boolean;
}

/** Fields by the type of the rejected code, which the server's message can contain, as in "type=sms". */
const fieldsByType: Partial<Record<string, CodeField>> = {
  otp: 'verify_otp',
  sms: 'sms_code',
  voice: 'sms_code',
  email: 'email_code',
};

const findSuspectFields = (failure: unknown, fields: CodeField[]): CodeField[] => {
  // The codes may be correct if the request was lost.
  if (isLostRequest(failure)) return [];
  const { code, message } = readFailure(failure);
  const namedField = fieldsByType[/type=(\w+)/.exec(message)?.[1] ?? ''];
  if (namedField && fields.includes(namedField)) return [namedField];
  const matchingFields = fields.filter((field) => {
    if (code === wrongAuthenticatorCode) return field === 'verify_otp';
    return code === wrongSentCode && field !== 'verify_otp';
  });
  return matchingFields.length ? matchingFields : fields;
};

/**
 * Describes why the entered codes were not accepted, and assigns the error to a field. Undefined if there was no failure.
 * `isKeptOpen`: the page stays open for another attempt, so the text contains the remaining ones, and `isLocked` is set.
 */
export const readCodeRejection = (
  failure: unknown,
  fields: CodeField[],
  { action, isKeptOpen = false }: { action: VerifyCodeAction; isKeptOpen?: boolean },
): CodeRejection | undefined => {
  if (!failure) return undefined;
  const suspectFields = findSuspectFields(failure, fields);
  const rejectionText = codeRejectionText(failure, action, isKeptOpen);
  // If the server didn't report which of several codes is wrong, "The code is wrong" becomes "One of the codes is wrong". Only this
  // sentence is replaced, as the remaining attempts can follow it.
  const text =
    suspectFields.length > 1
      ? rejectionText.replace($st(`account_error_${wrongSentCode}`), () => $st('verify_one_code_wrong'))
      : rejectionText;
  // `parseChanceError` returns this constant instead of a text.
  const isLocked = text === LOCK_ACCOUNT_STR;
  const errorField = suspectFields.length === 1 ? suspectFields[0] : undefined;
  return {
    errors: isLocked ? {} : { [errorField ?? 'form']: text },
    // The field "choice" is for the type of code that the user has selected. With an SMS code, the user can also enter an email
    // code, in the field "choiceEmail". Either can be wrong.
    suspectFields: suspectFields.includes('choice') ? [...suspectFields, 'choiceEmail'] : suspectFields,
    isLocked,
    isTimeOut: isTimeOutError(failure),
  };
};
