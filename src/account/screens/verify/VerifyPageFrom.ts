import { stringEnum } from '@/network/stringEnum';

/**
 * Flows that open a verification page: a sign-up, the removal of an email address or phone number, and biometrics of the on-chain
 * wallet. Only the first and the last change the page, and no flow passes the last at present.
 */
export const VerifyPageFrom = stringEnum('signUp', 'accountUnBind', 'trelMBiometric');
export type VerifyPageFrom = keyof typeof VerifyPageFrom;
