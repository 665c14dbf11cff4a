import { map } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import { toListPage } from '../requests/earnPages';
import { getUserStakingHistory } from '../requests/records';
import type { EarnRecord, StakingModuleTag } from '../terms';

const pageSize = 20;

/** All money that has gone into a product and come back, the latest first. */
export const useTransactions = (tag: StakingModuleTag, productId: string) =>
  usePagedList<EarnRecord, number>({
    key: ['earnRecords', tag, productId, 'transactions'],
    ask: (page = 1) =>
      getUserStakingHistory(productId, '', page, pageSize, tag).pipe(map(toListPage(pageSize))),
  });
