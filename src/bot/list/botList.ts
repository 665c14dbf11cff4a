import { useMemo } from 'react';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { faceOf } from '@/bot/card/faces';
import { isFinancialBotType, typesWhere } from '@/bot/kinds/kinds';
import { botOrders, botQuestions } from '@/bot/live/botOrders';
import { usePaged } from '@/component/list/usePagedList';
import { usePages } from '@/network/query/useQuery';
import { supportOrderGroupType } from './botCounts';
import type { BotFilter, OrderListStatus } from './botFilter';
import { type OrderPage, queryAllBotOrdersV5, queryGroupOrderList } from './listRequests';

/** All bots but these make the whole list. */
const apart = typesWhere(({ isApart }) => isApart).join(',');

interface Pair {
  base: string;
  quote: string;
}

interface Wanted extends Pick<BotFilter, 'orderPairType' | 'orderType'> {
  status: OrderListStatus;
  /** The pair that "current" stands for. */
  pair?: Pair;
  /** Only the bots of this group. */
  groupId?: string;
  /** Also bots of kinds that are new to the app: they can be seen, and no more. */
  withUnknown?: boolean;
}

const statusOf = (status: OrderListStatus) => (status === 'running' ? 'running' : 'finished');

/** What the servers are asked for. */
export const requestOf = ({ status, orderType, orderPairType, pair }: Wanted, pageToken?: string) => {
  const isAll = orderType === 'all';
  return {
    status: statusOf(status),
    pageToken,
    pair: orderPairType === 'current' ? pair : undefined,
    orderTypes: isAll ? undefined : orderType,
    exclude_order_types: isAll ? apart : undefined,
    order_group_sub_types:
      isAll || orderType.includes(ExchangeOrderType.order_group) ? supportOrderGroupType : undefined,
    // Dual investment bots change their pair with each round: none belongs to the one that is chosen.
    include_dual_auto: orderPairType !== 'current' || undefined,
    separate_grid_coin_margined: true,
  } as const;
};

/** All pairs and all others are asked for alike: what belongs to no pair is left out here. */
const isOfOther = ({ orderType, base, quote }: Pair & { orderType: string }, pair?: Pair) =>
  !isFinancialBotType(orderType) && (base !== pair?.base || quote !== pair.quote);

/** The ids of the bots to show, in the servers' order. The bots themselves are read by their cards. */
export const idsOf = (
  pages: readonly OrderPage[],
  { orderPairType, pair, withUnknown }: Pick<Wanted, 'orderPairType' | 'pair' | 'withUnknown'>,
) => {
  const shown = pages
    .flatMap(({ orders }) => orders)
    .filter((order) => faceOf(order) || (withUnknown && order.orderType === 'unknown'))
    .filter((order) => orderPairType !== 'others' || isOfOther(order, pair));
  return [...new Set(shown.map(({ id }) => id))];
};

/** The user's bots, page by page. Whatever changes a bot has them asked for again. */
export const useBotList = (wanted: Wanted, enabled: boolean) => {
  const { status, groupId, orderType, orderPairType, pair, withUnknown } = wanted;
  const isOfPair = orderPairType === 'current' && pair;
  const asked = usePages<OrderPage, string | undefined>({
    key: [
      ...botQuestions,
      'list',
      status,
      groupId ?? '',
      String(orderType),
      isOfPair ? `${pair.base}/${pair.quote}` : '',
    ],
    ask: (pageToken) =>
      botOrders.ask(
        groupId === undefined
          ? queryAllBotOrdersV5(requestOf(wanted, pageToken))
          : queryGroupOrderList(groupId, pageToken, statusOf(status)),
      ),
    firstMark: undefined,
    nextMark: ({ nextPageToken }) => nextPageToken,
    enabled,
  });
  const { data } = asked;
  const ids = useMemo(
    () => data && idsOf(data, { orderPairType, pair, withUnknown }),
    [data, orderPairType, pair, withUnknown],
  );
  return usePaged(asked, ids);
};
