import { named } from '@/network/named';

/** Flows for which the verification page differs. */
export const VerifyPageFrom = named('signUp', 'accountUnBind', 'trelMBiometric');
export type VerifyPageFrom = keyof typeof VerifyPageFrom;
