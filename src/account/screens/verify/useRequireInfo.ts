/*
 * Turns a step's list of verify types into flags for the codes it needs.
 */
import { VerifyType } from '../../verification/vocabulary/VerifyType';

/** Which codes a step asks for. */
export interface RequireInfo {
  email_code?: boolean;
  sms_code?: boolean;
  verify_otp?: boolean;
}

/**
 * An unlisted type leaves its flag absent, not false; `['otp_code']` gives `{ verify_otp: true }`.
 */
export const useRequireInfo = (require: readonly string[]): RequireInfo => ({
  ...(require.includes(VerifyType.email_code) && { email_code: true }),
  ...(require.includes(VerifyType.sms_code) && { sms_code: true }),
  ...((require.includes(VerifyType.verify_otp) || require.includes(VerifyType.otp_code)) && {
    verify_otp: true,
  }),
});
