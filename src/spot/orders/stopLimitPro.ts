import { useEffect } from 'react';
import { filter, map, type Observable } from 'rxjs';
import { ExchangeOrderStatus, ExchangeOrderType } from '@/base/trade/orderTypes';
import { cancelStrategyOrder } from '@/bot/create/createOrder';
import { type OrderPage, toOrderPage } from '@/bot/list/listRequests';
import { botPushes } from '@/bot/live/pushedBots';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ChangeTools } from '@/change/change';
import { usePagedList } from '@/component/list/usePagedList';
import {
  defineRecord,
  numberOrNaN,
  toNumberOrNaN,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { malformedReplyError } from '@/network/request/reply';
import { hosts, omitEmptyFields, sendQuery } from '@/network/request/requests';
import { cancelPending } from '@/order/submit/cancelPending';

/** Spot orders that wait for a trigger price. The server keeps them as bots of this type. */
const kind = ExchangeOrderType.SL_Pro;

/** The server sends a list with the number for each type of order, or a record with the total alone. */
const countIn = (response: unknown): unknown => {
  if (!Array.isArray(response)) return toRecordOrEmpty(response).quantity;
  const row = toRecordList(response).find(({ hm_order_type }) => hm_order_type === kind);
  // The list omits types without orders.
  return row ? row.num : 0;
};
/** Reads the number of stop-limit orders. Throws an error if it is missing. */
export const readStopLimitCount = (response: unknown): number => {
  const count = toNumberOrNaN(countIn(response));
  if (Number.isNaN(count)) throw malformedReplyError(response);
  return count;
};

const spotSigned = { authType: AuthType.AccessAndSpot, signature: true };

/** Number of running stop-limit orders. */
export const stopLimitCount: ServerQuery<number> = {
  key: ['stopLimitPro', 'count'],
  queryFn: (): Observable<number> =>
    sendQuery(
      `${hosts().tradingBotApiHost}/orders/statistical/quantity/`,
      { hm_order_types: kind },
      spotSigned,
    ).pipe(map(readStopLimitCount)),
};

const refresh = () => queries.refresh(['stopLimitPro']);

/** Refreshes queries when a stop-limit order has changed. */
const useRefreshOnChange = (isActive: boolean) => {
  useEffect(() => {
    if (!isActive) return undefined;
    const subscription = botPushes()
      // Updates without a type may be about any order.
      .pipe(filter(({ hm_order_type: pushedType }) => !pushedType || pushedType === kind))
      .subscribe(() => void refresh());
    return () => subscription.unsubscribe();
  }, [isActive]);
};

/** Number of the user's running stop-limit orders, kept up to date. 0 for guests. */
export const useStopLimitProCount = ({ isLogin }: { isLogin: boolean }) => {
  const { data = 0 } = useQuery({ ...stopLimitCount, enabled: isLogin });
  useRefreshOnChange(isLogin);
  return { count: isLogin ? data : 0, refresh };
};

const getOrders = (status: 'running' | 'finished', page_token?: string): Observable<OrderPage> =>
  sendQuery(
    `${hosts().tradingBotApiHost}/orders/`,
    omitEmptyFields({ hm_order_types: kind, status, page_token }),
    spotSigned,
  ).pipe(map(toOrderPage));

export const isFilledStop = ({ state }: Pick<ExchangeOrder, 'state'>) => state === ExchangeOrderStatus.filled;

const readPricesAndFills = defineRecord({
  /** Trigger price. */
  stop: numberOrNaN(),
  limit: numberOrNaN(),
  /** Filled quantity in the base coin, and its value in the quote coin. */
  filled_amount: numberOrNaN(),
  filled_value: numberOrNaN(),
});
export const pricesAndFillsOf = ({ originOrderData }: Pick<ExchangeOrder, 'originOrderData'>) =>
  readPricesAndFills(originOrderData.hm_order_data);
/** Whether anything was traded. Orders that are cancelled after a part was filled count, too. */
export const hasStopTraded = (order: Pick<ExchangeOrder, 'state' | 'originOrderData'>) =>
  isFilledStop(order) || pricesAndFillsOf(order).filled_amount > 0;

/** When an open order was placed, or when it ended. */
export const stopTimeOf = ({ closeTimestamp, timestamp }: ExchangeOrder) => closeTimestamp || timestamp;

/** A step of a change that cancels a stop-limit order. */
export const sendCancelStopLimit = (id: string, tools: ChangeTools) =>
  cancelPending(tools, {
    // `undefined`: the options are about the coins of bots, and this order has none.
    request: (requestId) => cancelStrategyOrder(id, kind, undefined, requestId),
    // Emits true if the order was cancelled, false if it was filled, and undefined while it is pending.
    wasCancelled: () =>
      getOrders('finished').pipe(
        map(({ orders }) => orders.find((order) => order.id === id)),
        map((ended) => ended && !isFilledStop(ended)),
      ),
  });

export const useStopLimitProOrders = (status: 'running' | 'finished', isActive = true) => {
  useRefreshOnChange(isActive);
  return usePagedList({
    key: ['stopLimitPro', status],
    queryFn: (pageToken) =>
      getOrders(status, pageToken).pipe(
        map(({ orders, nextPageToken }) => ({ rows: orders, next: nextPageToken })),
      ),
    enabled: isActive,
  });
};
