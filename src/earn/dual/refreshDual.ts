import { botQueryKey } from '@/bot/live/botOrders';
import { queries } from '@/network/query/queries';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { refreshDualStructureOrderOnList } from './dualQueries';

/** Refetches balances and investments after a change. */
export const refreshDual = () => {
  RefreshBalancesFull();
  void refreshDualStructureOrderOnList();
  for (const key of [['earnHoldings'], botQueryKey]) void queries.refresh(key);
};
