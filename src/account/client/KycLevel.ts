import { stringEnum } from '@/network/stringEnum';

/** Identity verification levels. `lv1` requires country and name, `lv2` a document and a face check. */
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

/** Results of a level's review that the app distinguishes. `kycStateOf` handles all others, such as "PASSED". */
export const KycResult = stringEnum('NOT_STARTED', 'FAILED');
export type KycResult = keyof typeof KycResult;
