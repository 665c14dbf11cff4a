import { isVerifyCode } from '@/account/errors/inputChecks';
import type { StepAnswer } from '@/account/verification/StepRequest';
import { type VerifyCodeKey, VerifyDataKey } from '@/account/verification/vocabulary/codeFields';

/** Codes that a step requires. */
export interface RequireInfo {
  email_code?: boolean;
  sms_code?: boolean;
  /** Code of the authenticator app. */
  verify_otp?: boolean;
}

/** Fields of the page. */
export type CodeField =
  | keyof RequireInfo
  /** Code of the type that the user has selected, in steps that offer a choice. */
  | 'selectedCode'
  /** Optional email code, in addition to an SMS code in `selectedCode`. */
  | 'additionalEmailCode';
export type EnteredCodes = Partial<Record<CodeField, string>>;

interface Entry {
  required: RequireInfo;
  codes: EnteredCodes;
  /** Ids that the server returned for sent codes. The answer contains them next to the codes. */
  codeIds: Partial<Record<VerifyCodeKey, string>>;
  /** Whether the phone code was sent by SMS or voice call. Codes entered in `selectedCode` never come by call. */
  phoneField: 'sms_code' | 'voice_code';
  /** The type of code that the user has selected. */
  selectedType?: VerifyDataKey;
  /** If an SMS code is selected, the answer can also contain an email code. An incomplete one is left out. */
  acceptsBothCodes?: boolean;
}

/** Creates the answer to a step, or returns the first field with an invalid code. */
export const createCodeAnswer = (entry: Entry): { answer: StepAnswer } | { wrong: CodeField } => {
  const { required, codes, codeIds, phoneField, selectedType, acceptsBothCodes } = entry;
  const requiredCodes: [field: CodeField, key: VerifyDataKey][] = [];
  if (required.sms_code) requiredCodes.push(['sms_code', phoneField]);
  if (required.email_code) requiredCodes.push(['email_code', VerifyDataKey.email_code]);
  if (required.verify_otp) requiredCodes.push(['verify_otp', VerifyDataKey.verify_otp]);
  const hasBothCodes =
    selectedType === VerifyDataKey.sms_code &&
    acceptsBothCodes &&
    isVerifyCode(codes.additionalEmailCode ?? '');
  if (hasBothCodes)
    requiredCodes.push(
      ['selectedCode', VerifyDataKey.sms_code],
      ['additionalEmailCode', VerifyDataKey.email_code],
    );
  else if (selectedType) requiredCodes.push(['selectedCode', selectedType]);

  const invalidField = requiredCodes.find(([field]) => !isVerifyCode(codes[field] ?? ''));
  if (invalidField) return { wrong: invalidField[0] };
  return {
    answer: { ...codeIds, ...Object.fromEntries(requiredCodes.map(([field, key]) => [key, codes[field]])) },
  };
};
