import { stringEnum } from '@/network/stringEnum';

/** Request fields for the codes that the user enters. `verify_otp` is that of the authenticator app. */
export const VerifyDataKey = stringEnum('sms_code', 'voice_code', 'email_code', 'verify_otp');
export type VerifyDataKey = keyof typeof VerifyDataKey;

/** Fields for the ids of codes that the server has sent, in its response and in the request that verifies the code. */
export const VerifyCodeKey = {
  sms_code: 'sms_code_id',
  voice_code: 'voice_code_id',
  email_code: 'email_code_id',
} as const;
export type VerifyCodeKey = (typeof VerifyCodeKey)[keyof typeof VerifyCodeKey];
