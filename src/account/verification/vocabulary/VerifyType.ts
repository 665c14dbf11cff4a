import { stringEnum } from '@/network/stringEnum';

/**
 * Methods that a verification step can require. `verify_otp` is a code of the user's authenticator, `otp_code` the first code of
 * a new one. `sms_email_code` is an SMS code, to which the user can add an email code. `hyperlink` is a link sent by email or SMS.
 * `verify_FaceId`, `verify_TouchId` and `verify_Passcode` are signatures with the device's key.
 */
export const VerifyType = stringEnum(
  'sms_code',
  'email_code',
  'voice_code',
  'otp_code',
  'verify_otp',
  'sms_email_code',
  'hyperlink',
  'kyc_face',
  'verify_passkey',
  'bind_passkey',
  'verify_FaceId',
  'verify_TouchId',
  'verify_Passcode',
  'questions',
);
export type VerifyType = keyof typeof VerifyType;

export const isVerifyType = (kind: string): kind is VerifyType => Object.hasOwn(VerifyType, kind);
