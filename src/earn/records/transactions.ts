import { useEarnPages } from '../requests/earnPages';
import { getUserStakingHistory } from '../requests/records';
import type { StakingModuleTag } from '../terms';

const pageSize = 20;

/** All money that has gone into a product and come back, the latest first. */
export const useTransactions = (tag: StakingModuleTag, productId: string) =>
  useEarnPages({
    key: ['earnRecords', tag, productId, 'transactions'],
    ask: (page) => getUserStakingHistory(productId, '', page, pageSize, tag),
    pageSize,
  });
