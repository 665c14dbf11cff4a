import { useMemo } from 'react';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { presentationOf } from '@/bot/card/presentations';
import { isFinancialBotType as isDualInvestment, typesWhere } from '@/bot/kinds/kinds';
import { botOrders, botQueryKey } from '@/bot/live/botOrders';
import { usePagedResult } from '@/component/list/usePagedList';
import { usePages } from '@/network/query/useQuery';
import { supportOrderGroupType as typesOfRequestedGroups } from './botCounts';
import type { BotFilter, OrderListStatus } from './botFilter';
import { type OrderPage, queryAllBotOrdersV5, queryGroupOrderList } from './listRequests';

const typesOnSpotPage = typesWhere(({ isListedWithSpotOrders }) => isListedWithSpotOrders).join(',');

interface Pair {
  base: string;
  quote: string;
}

/** `orderPairType`: "all" lists the bots of all pairs, "current" only those of `pair`, and "others" all except those. */
interface ListQuery extends Pick<BotFilter, 'orderPairType' | 'orderType'> {
  status: OrderListStatus;
  pair?: Pair;
  /** Lists only the bots of this group: several bots under one name. Its request has no filters except `status`. */
  groupId?: string;
  /** Includes bots whose type this version doesn't support. They can only be viewed. */
  withUnknown?: boolean;
}

const statusOf = (status: OrderListStatus) => (status === 'running' ? 'running' : 'finished');

/** Filter for the request. */
export const requestOf = ({ status, orderType, orderPairType, pair }: ListQuery, pageToken?: string) => {
  const isAll = orderType === 'all';
  return {
    status: statusOf(status),
    pageToken,
    pair: orderPairType === 'current' ? pair : undefined,
    orderTypes: isAll ? undefined : orderType,
    exclude_order_types: isAll ? typesOnSpotPage : undefined,
    // Users can combine bots into a group, which is listed as one row. The server leaves out groups with futures grids, unless the
    // request names their type here.
    order_group_sub_types:
      isAll || orderType.includes(ExchangeOrderType.order_group) ? typesOfRequestedGroups : undefined,
    // Dual investment bots change their pair with each round, so they are excluded when filtering by pair.
    include_dual_auto: orderPairType !== 'current' || undefined,
    // Option for coin-margined grids. Its effect is undocumented.
    separate_grid_coin_margined: true,
  } as const;
};

/**
 * Filter "others". The server has no such filter, so the app requests the bots of all pairs, and applies it here. Excludes dual
 * investment bots, as "current" does.
 */
const hasOtherPair = ({ orderType, base, quote }: Pair & { orderType: string }, pair?: Pair) =>
  !isDualInvestment(orderType) && (base !== pair?.base || quote !== pair.quote);

/** Ids of the listed bots in the server's order. Each card reads its bot by id. */
export const idsOf = (
  pages: readonly OrderPage[],
  { orderPairType, pair, withUnknown }: Pick<ListQuery, 'orderPairType' | 'pair' | 'withUnknown'>,
) => {
  const displayedBots = pages
    .flatMap(({ orders }) => orders)
    .filter((order) => presentationOf(order) || (withUnknown && order.orderType === 'unknown'))
    .filter((order) => orderPairType !== 'others' || hasOtherPair(order, pair));
  return [...new Set(displayedBots.map(({ id }) => id))];
};

/** The user's bots, loaded by pages. Loaded again after a change of any bot. */
export const useBotList = (query: ListQuery, enabled = true) => {
  const { status, groupId, orderType, orderPairType, pair, withUnknown } = query;
  const isFilteredByPair = orderPairType === 'current' && pair;
  const pagedQuery = usePages<OrderPage, string | undefined>({
    key: [
      ...botQueryKey,
      'list',
      status,
      groupId ?? '',
      String(orderType),
      isFilteredByPair ? `${pair.base}/${pair.quote}` : '',
    ],
    queryFn: (pageToken) =>
      // Stores the loaded bots, where the cards read them.
      botOrders.storeFrom(
        groupId === undefined
          ? queryAllBotOrdersV5(requestOf(query, pageToken))
          : queryGroupOrderList(groupId, pageToken, statusOf(status)),
      ),
    initialPageParam: undefined,
    getNextPageParam: ({ nextPageToken }) => nextPageToken,
    enabled,
  });
  const { data } = pagedQuery;
  const ids = useMemo(
    () => data && idsOf(data, { orderPairType, pair, withUnknown }),
    [data, orderPairType, pair, withUnknown],
  );
  return usePagedResult(pagedQuery, ids);
};
