import { stringEnum } from '@/network/stringEnum';

/** Methods that a verification step can require. */
export const VerifyType = stringEnum(
  'sms_code',
  'email_code',
  'voice_code',
  // The first code of a new authenticator.
  'otp_code',
  // A code of the user's authenticator.
  'verify_otp',
  // An SMS code, to which the user can add an email code.
  'sms_email_code',
  // A link sent by email or SMS.
  'hyperlink',
  'kyc_face',
  'verify_passkey',
  'bind_passkey',
  // The next three are signatures with the device's key, which the user unlocks in this way.
  'verify_FaceId',
  'verify_TouchId',
  'verify_Passcode',
  // Answers about the account, such as its nickname.
  'questions',
);
export type VerifyType = keyof typeof VerifyType;

export const isVerifyType = (kind: string): kind is VerifyType => Object.hasOwn(VerifyType, kind);
