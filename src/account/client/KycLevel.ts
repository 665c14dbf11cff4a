import { stringEnum } from '@/network/stringEnum';

/** Identity verification levels. */
export enum KycLevel {
  lv0 = 0,
  lv1 = 1,
  lv2 = 2,
}

/** Users with special rules. */
export enum KycUserLevel {
  /** Exempt from identity verification. */
  lv99 = 99,
}

/** Verification results of a level, besides "PASSED". */
export const KycResult = stringEnum('NOT_STARTED', 'FAILED');
export type KycResult = keyof typeof KycResult;
