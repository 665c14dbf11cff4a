import { stringEnum } from '@/network/stringEnum';

/** Flows that open a verification page. */
export const VerifyPageFrom = stringEnum(
  'signUp',
  // Removes an email address or phone number. The page looks the same as without this value.
  'accountUnBind',
  // Biometrics of the on-chain wallet. No flow passes this value at present.
  'trelMBiometric',
);
export type VerifyPageFrom = keyof typeof VerifyPageFrom;
