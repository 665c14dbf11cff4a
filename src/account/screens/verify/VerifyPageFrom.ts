import { stringEnum } from '@/network/stringEnum';

/** Flows for which the verification page differs. */
export const VerifyPageFrom = stringEnum('signUp', 'accountUnBind', 'trelMBiometric');
export type VerifyPageFrom = keyof typeof VerifyPageFrom;
