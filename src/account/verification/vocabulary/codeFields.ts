import { named } from '@/network/named';

/** Fields of an answer for entered codes. */
export const VerifyDataKey = named('sms_code', 'voice_code', 'email_code', 'verify_otp');
export type VerifyDataKey = keyof typeof VerifyDataKey;

/** Fields of an answer for the ids of sent codes. */
export const VerifyCodeKey = {
  sms_code: 'sms_code_id',
  voice_code: 'voice_code_id',
  email_code: 'email_code_id',
} as const;
export type VerifyCodeKey = (typeof VerifyCodeKey)[keyof typeof VerifyCodeKey];
