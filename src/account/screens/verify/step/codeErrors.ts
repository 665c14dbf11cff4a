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

export interface CodeRejection {
  errors: CodeErrors;
  /** The other fields keep their input. */
  fieldsToClear: CodeField[];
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

/** Returns the fields whose codes may be wrong. */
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

/** Assigns the text to the wrong field, or to the form if that isn't known. */
const errorsOf = (text: string, suspectFields: CodeField[]): CodeErrors => {
  if (suspectFields.length <= 1) return { [suspectFields[0] ?? 'form']: text };
  // "The code is wrong" becomes "One of the codes is wrong". The rest of the text, such as the remaining attempts, stays.
  const sentence = $st(`account_error_${wrongSentCode}`);
  return { form: text.replace(sentence, () => $st('verify_one_code_wrong')) };
};

/**
 * Describes why the entered codes were not accepted. Undefined if there was no failure. `isKeptOpen`: the page stays open for
 * another attempt.
 */
export const readCodeRejection = (
  failure: unknown,
  fields: CodeField[],
  { action, isKeptOpen = false }: { action: VerifyCodeAction; isKeptOpen?: boolean },
): CodeRejection | undefined => {
  if (!failure) return undefined;
  const suspectFields = findSuspectFields(failure, fields);
  // Not shown while the user adds an email address or phone number to the account (`accountBind`).
  const showsAttemptsLeft = isKeptOpen && action !== VerifyCodeAction.accountBind;
  const isSignIn = action === VerifyCodeAction.login;
  const text = showsAttemptsLeft ? parseChanceError($st, failure, isSignIn) : parseErrorTips($st, failure);
  // `parseChanceError` returns this constant instead of a text.
  const isLocked = showsAttemptsLeft && text === LOCK_ACCOUNT_STR;
  return {
    errors: isLocked ? {} : errorsOf(text, suspectFields),
    // The user may have entered an email code in addition to the selected SMS code. Both are then cleared.
    fieldsToClear: suspectFields.includes('selectedCode')
      ? [...suspectFields, 'additionalEmailCode']
      : suspectFields,
    isLocked,
    isTimeOut: isTimeOutError(failure),
  };
};
