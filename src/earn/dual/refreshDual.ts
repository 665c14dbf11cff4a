import { botQueryKey } from '@/bot/live/botOrders';
import { queries } from '@/network/query/queries';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { refreshDualStructureOrderOnList } from './dualQueries';

/** Refetches balances, holdings and bots. Call it after a change of a dual investment or its bot. */
export const refreshDual = () => {
  RefreshBalancesFull();
  void refreshDualStructureOrderOnList();
  for (const key of [['earnHoldings'], botQueryKey]) void queries.refresh(key);
};
