import { named } from '@/network/named';

// Spare: the records of flexible products as the older service names them; no page reads these today.

/** What can happen to the profit of savings, as older records name it. */
export const FMOpType = {
  ISSUE_PROFIT: 'GRANT',
  CLAIM_PROFIT: 'COLLECT',
  NEXT_PROFIT: 'NEXT',
  SETTLING_PROFIT: 'SETTLING',
  EXCEPT_PROFIT: 'EXCEPT_PROFIT',
  NO_PROFIT: 'NO_PROFIT',
} as const;
export type FMOpType = (typeof FMOpType)[keyof typeof FMOpType];

/** The rows in which a history shows it. */
export const ProfitHistoryDataType = named(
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

/** Nothing for what the app doesn't know. */
export const getFMOpType = (value: string): FMOpType | undefined =>
  Object.values(FMOpType).find((type) => type === value);

export const getViewType = (value: string): ProfitHistoryDataType | undefined => {
  const type = getFMOpType(value);
  return type && views[type];
};
