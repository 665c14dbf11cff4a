import { stringEnum } from '@/network/stringEnum';

/** Fields of an answer for entered codes. */
export const VerifyDataKey = stringEnum('sms_code', 'voice_code', 'email_code', 'verify_otp');
export type VerifyDataKey = keyof typeof VerifyDataKey;

/** Fields of an answer for the ids of sent codes. */
export const VerifyCodeKey = {
  sms_code: 'sms_code_id',
  voice_code: 'voice_code_id',
  email_code: 'email_code_id',
} as const;
export type VerifyCodeKey = (typeof VerifyCodeKey)[keyof typeof VerifyCodeKey];
