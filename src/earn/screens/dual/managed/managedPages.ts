import { DualCoinMgrAPI } from '@/earn/dual/managed/DualCoinMgrAPI';

/**
 * Differences between the pages of the two kinds of managed products, by name of the page. The exchange manages one kind, a third
 * party the other ("entrusted").
 */
export const managedPages = {
  DualInvestDetailPage: {
    /** Parameter of `managedProducts`. */
    kind: 'managed',
    records: DualCoinMgrAPI.investRecords,
    /** Name of the operation in `changeManaged`. */
    invest: 'invest',
    /** Shown in the form for investing. */
    tips: ['dual_price_decides'],
    canRedeem: true,
  },
  DualEntrustDetailPage: {
    kind: 'entrusted',
    records: DualCoinMgrAPI.queryEntrustRecords,
    invest: 'entrustInvest',
    tips: ['dual_managed_entrust_tip', 'dual_price_decides'],
    canRedeem: false,
  },
} as const;
export type ManagedPageName = keyof typeof managedPages;
