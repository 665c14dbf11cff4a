import { forkJoin, map } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { usePageActive } from '@/base/activity/usePageActive';
import { useSlice } from '@/base/store/useSlice';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { kindOf } from '@/bot/kinds/kinds';
import { botCounts, countBots } from '@/bot/list/botCounts';
import { useEarnHoldings } from '@/earn/overview/useEarnHoldings';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { openTrendOrders } from '@/futures/orders/trendOrders';
import { allPages, queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { ownerIdOf } from '@/futures/orders/triggersByOwner';
import { queryFutures } from '@/futures/requests';
import { useQuery } from '@/network/query/useQuery';
import { SpotLiteApi } from '@/spot/oneClick/SpotLiteApi';
import { _convertOrderObservable } from '@/spot/orders/orderRequests';
import { stopLimitCount } from '@/spot/orders/stopLimitPro';
import { isCoinDisplayRow } from '@/wallet/balances/displayRows';
import { RefreshBalancesFull, useBalancesStale } from '@/wallet/balances/fullBalance';

/** Number of open items that must end before the account can move to the edition for the United States. */
export interface OpenItems {
  botCount: number;
  /** Open spot orders, including those that wait for a trigger price or at their slippage limit. */
  manualCount: number;
  /** Manual futures positions and open orders, without those in the demo currency. */
  futuresCount: number;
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

/** Exits don't count: they end with their position or order. */
const countFuturesItems = () =>
  forkJoin([
    queryFutures('/account').pipe(map((response) => toCustomAsset(response).positions)),
    allPages(getActiveOrders),
    queryPendingTriggers().pipe(
      map((triggers) => triggers.filter((trigger) => ownerIdOf(trigger) === undefined)),
    ),
    openTrendOrders.queryFn(),
  ]).pipe(map((lists) => lists.flat().filter(({ symbol }) => !isVirtualSymbol(symbol)).length));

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
  // Undefined until the account data has loaded. Only `false` means that the user has no futures account.
  const hasNoFutures = useSlice(accountInfo).isEnableManualAccount === false;
  const positions = useQuery({
    key: ['futuresPositions', 'toMove'],
    queryFn: countFuturesItems,
    enabled: enabled && !hasNoFutures,
  });
  const futuresCount = hasNoFutures ? 0 : positions.data;
  // Earn products are loaded with the balances, whose rows can also be coins.
  const isStale = useBalancesStale();
  const holdings = useEarnHoldings();
  const products = holdings?.rows?.flatMap((row) =>
    isCoinDisplayRow(row) ? [] : categoryOf(row.hm_order_type),
  );
  const countOf = (category: keyof OpenItems) =>
    products?.filter((productCategory) => productCategory === category).length ?? 0;
  const counts: OpenItems | undefined =
    bots.data &&
    spotOrders.data !== undefined &&
    stopLimits.data !== undefined &&
    futuresCount !== undefined &&
    products
      ? {
          botCount: countBots(bots.data),
          manualCount: spotOrders.data + stopLimits.data,
          futuresCount,
          lendingCount: countOf('lendingCount'),
          fsaCount: countOf('fsaCount'),
          structureCount: countOf('structureCount'),
        }
      : undefined;
  const areProductsMissing = holdings?.isLoading === false && !products;
  const hasRequestFailed =
    [bots, spotOrders, stopLimits, positions].some(({ isError }) => isError) || isStale || areProductsMissing;
  return {
    counts,
    hasFailed: !counts && hasRequestFailed,
    retry: () => {
      void bots.refetch();
      void spotOrders.refetch();
      void stopLimits.refetch();
      if (!hasNoFutures) void positions.refetch();
      void holdings?.retryLoading?.();
      RefreshBalancesFull();
    },
  };
};
