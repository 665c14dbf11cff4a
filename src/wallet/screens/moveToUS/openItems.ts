import { forkJoin, map } from 'rxjs';
import { useAccountInfo } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { kindOf } from '@/bot/kinds/kinds';
import { botCounts, countBots } from '@/bot/list/botCounts';
import { useEarnHoldings } from '@/earn/overview/earnWorth';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import { useCustomAssets } from '@/futures/account/futuresAccount';
import { hasPosition } from '@/futures/oneClick/figures';
import { useActiveOrderList } from '@/futures/oneClick/orderLists';
import { useQuery } from '@/network/query/useQuery';
import { SpotLiteApi } from '@/spot/oneClick/SpotLiteApi';
import { _convertOrderObservable } from '@/spot/orders/orderRequests';
import { stopLimitCount } from '@/spot/orders/stopLimitPro';
import { RefreshBalancesFull, useBalancesStale } from '@/wallet/balances/fullBalance';
import { isCoinDisplayRow } from '@/wallet/balances/sections';

/** Number of open items that must end before the account can move to the edition for the United States. */
export interface OpenItems {
  botCount: number;
  /** Open spot orders, including those that wait for a trigger price or at their slippage limit. */
  manualCount: number;
  /** Earn products of no other category, such as savings. */
  lendingCount: number;
  /** Products that combine futures and spot positions. */
  fsaCount: number;
  /** Structured products, such as dual investments. */
  structureCount: number;
}

/** Arbitrage products of earn have the same types as arbitrage bots. */
const arbitrages: ReadonlySet<unknown> = new Set([ExchangeOrderType.fsa, ExchangeOrderType.cm_fsa]);
const structured: ReadonlySet<unknown> = new Set(['dual', 'dual_trial', 'structured_lend']);

/** Category of an earn product. Automatic products are already counted as bots. */
const categoryOf = (type: unknown): keyof OpenItems | undefined => {
  if (arbitrages.has(type)) return 'fsaCount';
  if (structured.has(type)) return 'structureCount';
  return kindOf(type) ? undefined : 'lendingCount';
};

/** Counts open items; `counts` is `undefined` while loading. */
export const useMoveUSOrderCountInfo = () => {
  const enabled = usePageActive();
  const bots = useQuery({ ...botCounts('running'), enabled });
  const spotOrders = useQuery({
    // Has the prefix of the other spot orders, so that it is refreshed with them.
    key: ['spotOrders', 'open', 'toMove'],
    // "true" requests open orders, not ended ones.
    queryFn: () =>
      forkJoin([_convertOrderObservable({}, true), SpotLiteApi.getOrders()]).pipe(
        map(([orders, oneClick]) => orders.length + oneClick.rows.length),
      ),
    enabled,
  });
  const stopLimits = useQuery({ ...stopLimitCount, enabled });
  // Earn products are loaded with the balances, whose rows can also be coins.
  const isStale = useBalancesStale();
  const holdings = useEarnHoldings();
  const products = holdings?.rows?.flatMap((row) =>
    isCoinDisplayRow(row) ? [] : categoryOf(row.hm_order_type),
  );
  const countOf = (category: keyof OpenItems) =>
    products?.filter((productCategory) => productCategory === category).length ?? 0;
  const counts: OpenItems | undefined =
    bots.data && spotOrders.data !== undefined && stopLimits.data !== undefined && products
      ? {
          botCount: countBots(bots.data),
          manualCount: spotOrders.data + stopLimits.data,
          lendingCount: countOf('lendingCount'),
          fsaCount: countOf('fsaCount'),
          structureCount: countOf('structureCount'),
        }
      : undefined;
  return {
    counts,
    hasFailed:
      !counts &&
      (bots.isError ||
        spotOrders.isError ||
        stopLimits.isError ||
        isStale ||
        (holdings?.isLoading === false && !products)),
    retry: () => {
      void bots.refetch();
      void spotOrders.refetch();
      void stopLimits.refetch();
      void holdings?.retryLoading?.();
      RefreshBalancesFull();
    },
  };
};

/** Number of open futures positions, without those in the demo currency. `undefined` while loading. */
export const useFuturesPositionCount = (): number | undefined => {
  const isActive = usePageActive();
  // One-click positions need no futures account.
  const hasFuturesAccount = useAccountInfo().isEnableManualAccount !== false;
  const account = useCustomAssets(isActive && hasFuturesAccount);
  const manualCount = hasFuturesAccount ? account?.positions.length : 0;
  const oneClickCount = useActiveOrderList(undefined, isActive)?.filter(
    (order) => hasPosition(order) && !isVirtualSymbol(order.quote),
  ).length;
  return manualCount === undefined || oneClickCount === undefined ? undefined : manualCount + oneClickCount;
};
