import { isVerifyCode } from '@/account/errors/inputChecks';
import type { StepAnswer } from '@/account/verification/StepRequest';
import { type VerifyCodeKey, VerifyDataKey } from '@/account/verification/vocabulary/codeFields';

/** Which codes a step asks for. */
export interface RequireInfo {
  email_code?: boolean;
  sms_code?: boolean;
  verify_otp?: boolean;
}

/** The fields of the page. The last two belong to steps that leave a choice. */
export type CodeField = keyof RequireInfo | 'choice' | 'choiceEmail';
export type EnteredCodes = Partial<Record<CodeField, string>>;

interface Entry {
  required: RequireInfo;
  codes: EnteredCodes;
  codeIds: Partial<Record<VerifyCodeKey, string>>;
  /** The code on the phone came by message or by a call. */
  phoneField: 'sms_code' | 'voice_code';
  /** The kind of the one code that the user has chosen to give. */
  choice?: VerifyDataKey;
  /** Who has chosen the code on the phone can give the one by e-mail with it. */
  canGiveBoth?: boolean;
}

/** The answer to a step, or the first field whose code can't be one. */
export const createCodeAnswer = (entry: Entry): { answer: StepAnswer } | { wrong: CodeField } => {
  const { required, codes, codeIds, phoneField, choice, canGiveBoth } = entry;
  const asked: [field: CodeField, key: VerifyDataKey][] = [];
  if (required.sms_code) asked.push(['sms_code', phoneField]);
  if (required.email_code) asked.push(['email_code', VerifyDataKey.email_code]);
  if (required.verify_otp) asked.push(['verify_otp', VerifyDataKey.verify_otp]);
  if (choice === VerifyDataKey.sms_code && canGiveBoth && isVerifyCode(codes.choiceEmail ?? ''))
    asked.push(['choice', VerifyDataKey.sms_code], ['choiceEmail', VerifyDataKey.email_code]);
  else if (choice) asked.push(['choice', choice]);

  const wrong = asked.find(([field]) => !isVerifyCode(codes[field] ?? ''));
  if (wrong) return { wrong: wrong[0] };
  return { answer: { ...codeIds, ...Object.fromEntries(asked.map(([field, key]) => [key, codes[field]])) } };
};
