// Spare: not used by any page at present. Types of interest records in the older service for flexible savings.

import { stringEnum } from '@/network/stringEnum';

/** Types of profit records. */
export const FMOpType = {
  ISSUE_PROFIT: 'GRANT',
  CLAIM_PROFIT: 'COLLECT',
  NEXT_PROFIT: 'NEXT',
  SETTLING_PROFIT: 'SETTLING',
  // Means "expected".
  EXCEPT_PROFIT: 'EXCEPT_PROFIT',
  NO_PROFIT: 'NO_PROFIT',
} as const;
export type FMOpType = (typeof FMOpType)[keyof typeof FMOpType];

/** Types of history rows. */
export const ProfitHistoryDataType = stringEnum(
  'issueProfitRecord',
  'claimProfitRecord',
  'nextProfitRecord',
  'settlingProfitRecord',
  'expectProfitRecord',
  'noProfitRecord',
);
export type ProfitHistoryDataType = keyof typeof ProfitHistoryDataType;

const views: Record<FMOpType, ProfitHistoryDataType> = {
  GRANT: 'issueProfitRecord',
  COLLECT: 'claimProfitRecord',
  NEXT: 'nextProfitRecord',
  SETTLING: 'settlingProfitRecord',
  EXCEPT_PROFIT: 'expectProfitRecord',
  NO_PROFIT: 'noProfitRecord',
};

/** Undefined for unknown types. */
export const getFMOpType = (value: string): FMOpType | undefined =>
  Object.values(FMOpType).find((type) => type === value);

export const getViewType = (value: string): ProfitHistoryDataType | undefined => {
  const type = getFMOpType(value);
  return type && views[type];
};
