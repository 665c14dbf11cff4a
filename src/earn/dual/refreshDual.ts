import { queries } from '@/network/query/queries';
import { botQuestions } from '@/trade_api/live/botOrders';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';

/** After money has moved: balances and investments are read anew. */
export const refreshDual = () => {
  RefreshBalancesFull();
  for (const key of [['earnDual'], ['earnHoldings'], botQuestions]) void queries.refresh(key);
};
