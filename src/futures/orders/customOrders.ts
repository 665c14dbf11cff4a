import { filter, map, type Observable, share } from 'rxjs';
import { accountWebSocket, DataType } from '@/account/stream/accountWebSocket';
import { createLiveRecords, type RecordUpdate } from '@/account/stream/liveRecords';
import { useUserValue } from '@/base/store/userValue';
import { usePagedList } from '@/component/list/usePagedList';
import { FutureAccountType, queryFutures, readPage } from '@/futures/requests';
import { type Data, toOptionalId, toOptionalText, toTimestamp } from '@/network/answer/fields';
import { mergeUpdate } from '@/network/answer/mergeUpdate';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ListPage } from '@/network/query/ListPage';
import type { Fields } from '@/network/request/requests';
import { type FuturesOrderRecord, parseFuturesOrder } from './futuresOrderRecord';
import { isOpenState } from './triggerOrder';
import { allPages } from './triggerRequests';

/** An order of the futures account for manual trading ("custom" in names), placed by the user or by a trigger. */
export interface CustomFuturesOrder extends FuturesOrderRecord {
  isOpen: boolean;
  /** The exchange refused the order. */
  isRejected: boolean;
  timestamp: number;
  /** Raw data, which can contain further fields such as the order book level. */
  origin: Data;
}

const toCustomOrder = (row: Data): CustomFuturesOrder => ({
  ...parseFuturesOrder(row),
  isOpen: isOpenState(row.status),
  isRejected: toOptionalText(row.status)?.toLowerCase() === 'rejected',
  timestamp: toTimestamp(row.timestamp),
  origin: row,
});

const queryOrders =
  (path: string) =>
  (query: Fields = {}): Observable<ListPage<CustomFuturesOrder>> =>
    queryFutures(path, { accountType: FutureAccountType, symbol_type: 'PERP', ...query }).pipe(
      map(readPage('orders', toCustomOrder)),
    );
export const getActiveOrders = queryOrders('/orders/active');
export const getHistoryOrders = queryOrders('/orders/history');

/** Sorts newest first. Ids increase, but can exceed the range of a number. */
export const compareByAge = (
  a: Pick<CustomFuturesOrder, 'id' | 'timestamp'>,
  b: Pick<CustomFuturesOrder, 'id' | 'timestamp'>,
): number => b.timestamp - a.timestamp || new SafeDecimal(b.id).comparedTo(a.id);

type Orders = readonly CustomFuturesOrder[];

const applyUpdate = (known: Orders | undefined, update: RecordUpdate<CustomFuturesOrder>): Orders => {
  const orders = 'all' in update ? update.all : [...(known ?? []), update.one];
  const ordersById = new Map(orders.map((order) => [order.id, order]));
  return [...ordersById.values()].filter(({ isOpen }) => isOpen).toSorted(compareByAge);
};

const pushes = accountWebSocket.getDataObservable(DataType.exchangeOrder);
const findOrder = (known: Orders | undefined, push: Data) =>
  known?.find(({ id }) => id === toOptionalId(push.id));
const isFuturesPair = (symbol: unknown) => String(symbol).includes('.PERP/');
/** Parses a push, which can omit unchanged fields of the `last` state. Undefined unless it is known to be a futures order. */
const readPush = (push: Data, last?: CustomFuturesOrder) => {
  const order = toCustomOrder(mergeUpdate(last?.origin, push));
  return isFuturesPair(order.symbol) ? order : undefined;
};
/** Pushes without a pair can be updates of known futures orders. */
const isSpotPush = ({ symbol }: Data) => toOptionalText(symbol) !== undefined && !isFuturesPair(symbol);

// Pushes omit unchanged fields, which come from the last state of the order in `openOrders`. That list removes orders that have
// ended, so `pushesWithLastState` reads the last state first. Only then do `openOrders` and `customOrderUpdates$` get the push.

interface PushWithLastState {
  push: Data;
  last?: CustomFuturesOrder;
}

const pushesWithLastState: Observable<PushWithLastState> = pushes.pipe(
  map((push) => ({ push, last: findOrder(openOrders.read(), push) })),
  // Runs the line above once for both subscribers, before either of them gets the push.
  share(),
);

const openOrders = createLiveRecords({
  requestAll: () => allPages(getActiveOrders),
  pushes: pushesWithLastState.pipe(
    map(({ push }) => push),
    // `readPush` ignores spot orders, too, but `createLiveRecords` then reloads all orders, as for an incomplete new one.
    filter((push) => !isSpotPush(push)),
  ),
  find: findOrder,
  read: readPush,
  apply: applyUpdate,
});

/** Each new or changed order from the account's stream. */
export const customOrderUpdates$ = pushesWithLastState.pipe(
  map(({ push, last }) => readPush(push, last)),
  filter((order) => order !== undefined),
);
export const refreshCustomOrders = openOrders.refresh;

/** Open orders of the futures account. Undefined while loading. */
export const useCustomOrders = (isActive = true): Orders | undefined => useUserValue(openOrders, isActive);

export const useCustomOrderHistory = (symbol?: string, enabled = true) =>
  usePagedList({
    key: ['futuresOrderHistory', symbol],
    queryFn: (page_cursor) => getHistoryOrders({ symbol, page_cursor }),
    enabled,
  });
