import { usePageActive } from '@/base/activity/usePageActive';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { kindOf } from '@/bot/kinds/kinds';
import { botCounts, countBots } from '@/bot/list/botCounts';
import { useEarnHoldings } from '@/earn/overview/earnWorth';
import { useQuery } from '@/network/query/useQuery';
import { _convertOrderObservable } from '@/spot/orders/orderRequests';
import { RefreshBalancesFull, useBalancesStale } from '@/wallet/balances/fullBalance';
import { isCoinDisplayRow } from '@/wallet/balances/sections';

/** What must end before an account can move. */
export interface OpenItems {
  botCount: number;
  /** Orders by hand that still wait. */
  manualCount: number;
  lendingCount: number;
  /** Earn products that trade futures against spot. */
  fsaCount: number;
  structureCount: number;
}

const arbitrages: ReadonlySet<unknown> = new Set([ExchangeOrderType.fsa, ExchangeOrderType.cm_fsa]);
const structured: ReadonlySet<unknown> = new Set(['dual', 'dual_trial', 'structured_lend']);

/** Where something in earn products is counted. What goes on by itself is among the bots already. */
const placeOf = (type: unknown): keyof OpenItems | undefined => {
  if (arbitrages.has(type)) return 'fsaCount';
  if (structured.has(type)) return 'structureCount';
  return kindOf(type) ? undefined : 'lendingCount';
};

/** How much is still open; nothing until all of it is known. */
export const useMoveUSOrderCountInfo = () => {
  const enabled = usePageActive();
  const bots = useQuery({ ...botCounts('running'), enabled });
  const orders = useQuery({
    // With the other lists of spot orders, it is read anew after each change of one.
    key: ['spotOrders', 'open', 'toMove'],
    ask: () => _convertOrderObservable({}, true),
    enabled,
  });
  const isStale = useBalancesStale();
  const products = useEarnHoldings()?.rows?.flatMap((row) =>
    isCoinDisplayRow(row) ? [] : placeOf(row.hm_order_type),
  );
  const countOf = (place: keyof OpenItems) => products?.filter((found) => found === place).length ?? 0;
  const counts: OpenItems | undefined =
    bots.data && orders.data && products
      ? {
          botCount: countBots(bots.data),
          manualCount: orders.data.length,
          lendingCount: countOf('lendingCount'),
          fsaCount: countOf('fsaCount'),
          structureCount: countOf('structureCount'),
        }
      : undefined;
  return {
    counts,
    hasFailed: !counts && (bots.isError || orders.isError || isStale),
    retry: () => {
      void bots.refetch();
      void orders.refetch();
      RefreshBalancesFull();
    },
  };
};
