import type { SwitchableType } from '@/account/screens/verify/fields/SwitchableVerifyCodeItem';
import type { StepRequest } from '@/account/verification/StepRequest';
import { isVerifyType, VerifyType } from '@/account/verification/vocabulary/VerifyType';
import type { CodeField, RequireInfo } from './codeAnswer';

// To confirm a sign-in or a withdrawal, for example, the user enters codes in one or more steps. The server decides which ones.

/** Codes that the page must ask for. */
export const requiredCodesOf = (require: readonly string[]): RequireInfo => ({
  ...(require.includes(VerifyType.email_code) && { email_code: true }),
  ...(require.includes(VerifyType.sms_code) && { sms_code: true }),
  // Both are codes of an authenticator app. `otp_code` is the first one of a new authenticator.
  ...((require.includes(VerifyType.verify_otp) || require.includes(VerifyType.otp_code)) && {
    verify_otp: true,
  }),
});

/** A step requires all codes of `required`, and one of `offered`. */
export interface StepRequirements {
  required: RequireInfo;
  offered: VerifyType[];
  /** Type of code that is selected at first. Undefined if the step offers no choice. */
  firstChoice?: SwitchableType;
  /** Fields of the page. `selectedCode` is for the offered codes, of which the user selects one. */
  fields: CodeField[];
}

/** In order of preference. An authenticator needs no message to arrive. */
const switchableTypes: SwitchableType[] = ['verify_otp', 'sms_code', 'email_code'];

export const stepRequirementsOf = ({ verifyTypes, paramData }: StepRequest): StepRequirements => {
  const { optional_types } = paramData;
  const offered = Array.isArray(optional_types) ? optional_types.map(String).filter(isVerifyType) : [];
  const required = requiredCodesOf(verifyTypes.filter((type) => !offered.includes(type)));
  // With `sms_email_code`, the user enters an SMS code, and may enter an email code as well.
  const acceptsSmsAndEmail = offered.includes(VerifyType.sms_email_code);
  const firstChoice =
    switchableTypes.find((type) => offered.includes(type)) ?? (acceptsSmsAndEmail ? 'sms_code' : undefined);
  const fields: CodeField[] = (['sms_code', 'email_code', 'verify_otp'] as const).filter(
    (field) => required[field],
  );
  if (firstChoice) fields.push('selectedCode');
  return { required, offered, firstChoice, fields };
};
