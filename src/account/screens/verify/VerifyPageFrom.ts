import { named } from '@/network/named';

/** The flows that the verification page treats in a way of their own. */
export const VerifyPageFrom = named('signUp', 'accountUnBind', 'trelMBiometric');
export type VerifyPageFrom = keyof typeof VerifyPageFrom;
