import { named } from '@/network/named';

/** The field of an answer in which an entered code travels, for each kind of code. */
export const VerifyDataKey = named('sms_code', 'voice_code', 'email_code', 'verify_otp');
export type VerifyDataKey = keyof typeof VerifyDataKey;

/** The field with the id of the sent code, for each field that holds such a code. */
export const VerifyCodeKey = {
  sms_code: 'sms_code_id',
  voice_code: 'voice_code_id',
  email_code: 'email_code_id',
} as const;
export type VerifyCodeKey = (typeof VerifyCodeKey)[keyof typeof VerifyCodeKey];
