import { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import type { VerifyTransaction } from './VerifyTransaction';

/** Types of codes as named in transactions. "google" stands for any authenticator app. */
export const codeTypesByName: Partial<Record<string, VerifyType>> = {
  sms: VerifyType.sms_code,
  email: VerifyType.email_code,
  google: VerifyType.verify_otp,
};

/** Passkeys, and methods that sign with the device's key. */
export const passkeyTypesByName: Partial<Record<string, VerifyType>> = {
  passkey: VerifyType.verify_passkey,
  faceid: VerifyType.verify_FaceId,
  touchid: VerifyType.verify_TouchId,
  passcode: VerifyType.verify_Passcode,
};

/** Methods of `TransactionSession`. "verifySecurityAccount" asks for codes by SMS or email, or from an authenticator. */
export type StepVerifier =
  | 'verifyFace'
  | 'verifyCaptcha'
  | 'verifyHyperlink'
  | 'verifySecurityAccount'
  | 'verifyPasskeyOrBiometrics';

const methodsOf = ({ items }: VerifyTransaction['verify_items'][number]) =>
  items.map(({ verify_type }) => verify_type.toLowerCase());

/** All methods of a transaction, in lower case. */
export const allMethodsOf = ({ verify_items }: VerifyTransaction): string[] =>
  verify_items.flatMap(methodsOf);

/** The methods of each step, in the order of the steps. */
export const stepsOf = ({ verify_items }: VerifyTransaction): string[][] => {
  const steps = new Map<number, string[]>();
  for (const entry of verify_items) {
    // Steps are numbered from 0. Entries without a number come last. Those with a negative or fractional one are ignored, which can't
    // bypass the verification: the server rejects the action if one of its steps is missing.
    const step = Number.isNaN(entry.step) ? Number.MAX_SAFE_INTEGER : entry.step;
    if (Number.isInteger(step) && step >= 0)
      steps.set(step, [...(steps.get(step) ?? []), ...methodsOf(entry)]);
  }
  return [...steps].toSorted(([a], [b]) => a - b).map(([, methods]) => methods);
};

/**
 * Selects one kind of verification for a step, in a fixed order of priority; the step's other kinds are not requested. Codes by
 * SMS, email and authenticator count as one kind. Undefined if none is supported.
 */
export const verifierOf = (methods: string[], prefersFaceCheck = false): StepVerifier | undefined => {
  const includesFaceCheck = methods.includes(VerifyType.kyc_face);
  if (prefersFaceCheck && includesFaceCheck) return 'verifyFace';
  if (methods.includes('captcha')) return 'verifyCaptcha';
  if (methods.includes(VerifyType.hyperlink)) return 'verifyHyperlink';
  if (methods.some((method) => codeTypesByName[method])) return 'verifySecurityAccount';
  if (includesFaceCheck) return 'verifyFace';
  return methods.some((method) => passkeyTypesByName[method]) ? 'verifyPasskeyOrBiometrics' : undefined;
};
