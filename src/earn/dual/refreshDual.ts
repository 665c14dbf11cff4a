import { botQuestions } from '@/bot/live/botOrders';
import { queries } from '@/network/query/queries';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { refreshDualStructureOrderOnList } from './questions';

/** After money has moved: balances and investments are read anew. */
export const refreshDual = () => {
  RefreshBalancesFull();
  void refreshDualStructureOrderOnList();
  for (const key of [['earnHoldings'], botQuestions]) void queries.refresh(key);
};
