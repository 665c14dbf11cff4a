import { named } from '@/network/named';

/** How well the exchange knows a user. */
export enum KycLevel {
  lv0 = 0,
  lv1 = 1,
  lv2 = 2,
}

/** Users outside the identity levels. */
export enum KycUserLevel {
  /** Nothing is asked of them. */
  lv99 = 99,
}

/** What one identity level has come to, besides being passed. */
export const KycResult = named('NOT_STARTED', 'FAILED');
export type KycResult = keyof typeof KycResult;
