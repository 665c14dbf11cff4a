import { map, type Observable } from 'rxjs';
import { isManualOrderType } from '@/bot/kinds/isManualOrderType';
import { kindOf, typesWhere } from '@/bot/kinds/kinds';
import { botQueryKey } from '@/bot/live/botOrders';
import { toNumberOrNaN, toRecordList } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { type Fields, hosts, omitEmptyFields, sendQuery } from '@/network/request/requests';

/**
 * Users can combine several bots into a group. For these bot types, the server counts groups only if the request lists the type in
 * `order_group_sub_types`.
 */
export const supportOrderGroupType = typesWhere(({ mustRequestGroups }) => mustRequestGroups);

export interface OrderCount {
  orderType: string;
  count: number;
}
/** Leaves out manual orders, which the server counts as well. */
export const toCounts = (rows: unknown): OrderCount[] =>
  toRecordList(rows).flatMap(({ hm_order_type: kind, num }) =>
    isManualOrderType(kind) ? [] : [{ orderType: String(kind), count: toNumberOrNaN(num) }],
  );

export const queryBotOrderCountV2 = ({
  order_group_sub_types: types,
  ...filter
}: Fields & { order_group_sub_types?: readonly string[] } = {}): Observable<OrderCount[]> =>
  sendQuery(`${hosts().tradingBotApiHost}/orders/statistical/quantity/`, {
    ...filter,
    ...omitEmptyFields({ order_group_sub_types: types?.join(',') }),
  }).pipe(map(toCounts));

/** Number of the user's bots by type. */
export const botCounts = (status: 'running' | 'history'): ServerQuery<OrderCount[]> => ({
  key: [...botQueryKey, 'counts', status],
  queryFn: () =>
    queryBotOrderCountV2({
      status: status === 'running' ? 'running' : 'finished',
      order_group_sub_types: supportOrderGroupType,
      // Dual investment bots are excluded by default.
      include_dual_auto: true,
    }),
});

/** Number of bots in the list, without types that are listed elsewhere. `NaN` if the server omits a number. */
export const countBots = (counts: readonly OrderCount[]): number =>
  counts.reduce(
    (sum, { orderType, count }) => (kindOf(orderType)?.isListedWithSpotOrders ? sum : sum + count),
    0,
  );
