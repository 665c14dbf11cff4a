import { forkJoin, map, type Observable } from 'rxjs';
import { CancelledSince, type SearchResult } from '@/change/change';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import type { CreatedOrder } from '@/futures/orders/manualOrder';
import { isOpenState, orderTypeOf } from '@/futures/orders/triggerOrder';
import { queryFutures, readPage } from '@/futures/requests';
import { type Data, toNumberOrNaN } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { rowsSince } from '@/network/query/pagesUntil';
import { findBySpentAmount } from '@/order/findBySpentAmount';
import { OrderSourceType } from '@/order/terms';
import { type FutureUIOrderParams } from './futuresOrder';
import { type FutureOrderRequest, sentRequestOf } from './verifyFuturesOrder';

// If the response to an order is lost, the app searches for the order before it sends another one. `findOrderOfForm` does this for
// the order form, `findFuturesOrder` for other requests, such as closing a position. Both compare the request with the latest
// orders.

const readOrders = readPage('orders', (row) => row);

/** Latest orders of a pair, both open and ended: 50 each, or more if there are more since a time. */
export const latestOrders = (symbol: string, since = Infinity): Observable<Data[]> =>
  forkJoin(
    ['/orders/active', '/orders/history'].map((path) =>
      rowsSince(
        (page_cursor) =>
          queryFutures(path, { symbol, symbol_type: 'PERP', limit: 50, page_cursor }).pipe(map(readOrders)),
        'timestamp',
        since,
      ),
    ),
  ).pipe(map((lists) => lists.flat()));

/** Order types in responses differ from those in requests: market orders have several names. */
const isLimitType = (type: unknown) => CalculateUtils.isFuturesLimit(orderTypeOf(type));

/** In one-way mode, requests and responses may contain either the side or BOTH. `undefined` matches every side. */
const definiteSideOf = (side: unknown) => (side === 'BOTH' ? undefined : side);

/** Filled value in the quote coin. Undefined if the response lacks it. */
const costOf = ({ filled, average }: Data): string | undefined => {
  const quantity = toNumberOrNaN(filled);
  // Orders without a fill have no average price.
  const price = quantity === 0 ? 0 : toNumberOrNaN(average);
  const cost = new SafeDecimal(quantity).times(price);
  return cost.isNaN() ? undefined : cost.toFixed();
};

/** Orders placed by a trigger or by the exchange have no client id, and can equal the order that was sent. */
const isPlacedByExchange = ({ source }: Data) =>
  source === OrderSourceType.TRIGGER || source === OrderSourceType.SYSTEM;

/** Finds the order that a request has placed, by the request's id or else by its values. */
export const findPlacedOrder = (
  orders: readonly Data[],
  sent: SentRequest,
  { type, side, position_side, amount, qty, spending, price, bbo_param }: Partial<FutureOrderRequest>,
): Data | undefined => {
  const candidates = orders
    .filter((order) => !isPlacedByExchange(order))
    .map((order) => ({
      ...order,
      cost: costOf(order),
      isLimit: isLimitType(order.type),
      position_side: definiteSideOf(order.position_side),
    }));
  // Undefined values aren't compared.
  const sentValues = {
    isLimit: type && isLimitType(type),
    side,
    position_side: definiteSideOf(position_side),
    // TWAP orders have `qty` instead of `amount`.
    qty: amount ?? qty,
    // With `bbo_param`, the exchange has taken the price from the order book.
    price: bbo_param === undefined ? price : undefined,
  };
  const idFields = { id: 'id', requestId: 'client_order_id', time: 'timestamp' } as const;
  // Market orders by value have no quantity to compare, so their cost must match `spending`.
  return findBySpentAmount(candidates, sent, spending, (affordable) =>
    findCreatedRecord(affordable, sent, idFields, sentValues),
  );
};

/** Whether an order ended without a fill. */
export const isUntradedOrder = ({ status, filled }: Data): boolean =>
  !isOpenState(status) && toNumberOrNaN(filled) === 0;

/** Returns the request that the form would have sent with this limit price. The quantity can depend on the price. */
type RequestAtPrice = (price: string) => FutureOrderRequest;

/**
 * Finds the order of a form whose limit price was a suggestion from the order book. It may have changed since, so the price that
 * was sent is unknown. Each order is therefore compared with the request that the form would have sent at the price of this order.
 */
const findOrderAtAnyPrice = (
  orders: readonly Data[],
  sent: SentRequest,
  requestAtPrice: RequestAtPrice,
): Data | undefined => {
  // An order with the request's id is certainly the right one, so these come first.
  const ordersWithSentId = orders.filter(({ client_order_id }) => client_order_id === sent.id);
  return [...ordersWithSentId, ...orders].find(
    (order) =>
      toNumberOrNaN(order.price) > 0 && findPlacedOrder([order], sent, requestAtPrice(String(order.price))),
  );
};

/** Finds the order that a request has placed, after a lost response. With `requestAtPrice`, it can have any limit price. */
export const findFuturesOrder = (
  sent: SentRequest,
  request: FutureOrderRequest,
  requestAtPrice?: RequestAtPrice,
): Observable<SearchResult<CreatedOrder>> =>
  latestOrders(request.symbol, sent.since).pipe(
    map((orders) => {
      const match = requestAtPrice
        ? findOrderAtAnyPrice(orders, sent, requestAtPrice)
        : findPlacedOrder(orders, sent, request);
      if (!match) return undefined;
      const created = { id: String(match.id) };
      return isUntradedOrder(match) ? new CancelledSince(created) : created;
    }),
  );

/** Finds the order of a form whose response was lost. */
export const findOrderOfForm = (
  form: FutureUIOrderParams,
  sent: SentRequest,
): Observable<SearchResult<CreatedOrder>> =>
  findFuturesOrder(
    sent,
    sentRequestOf(form),
    // For an order at a `level` of the order book, the exchange sets the price, and `findPlacedOrder` ignores it.
    form.isPriceSuggested && !form.level ? (price) => sentRequestOf({ ...form, price }) : undefined,
  );
