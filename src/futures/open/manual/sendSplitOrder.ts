import { map, type Observable, tap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { CancelledSince, type SearchResult } from '@/change/change';
import { isPriceOutOfTolerance } from '@/change/priceMoves';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { fetchCurrentPrices, type PriceCheck, withSharedPrices } from '@/futures/open/sharedPrices';
import { changeFutures } from '@/futures/requests';
import { displayedBestPrices } from '@/market/depth/displayedBestPrices';
import { type Data, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import type { Numeric } from '@/network/number/SafeDecimal';
import { type Submission, submitOrder } from '@/order/submit/submitOrder';
import { futuresOrderLockKey } from './createFutureOrder';
import { findPlacedOrder, isUntradedOrder, latestOrders } from './findFuturesOrder';
import { type FutureUIOrderParams, userInputOf } from './futuresOrder';
import { refetchOrders, refreshAfterOrder } from './postOrder';
import { type SplitOrder, calculateSplitOrder, requestsOf, verifyCanGridTrade } from './splitOrder';
import type { SplitOrderInput } from './splitOrderInput';
import { type FutureOrderRequest, sentRequestOf } from './verifyFuturesOrder';

// A split order consists of several limit orders, which are spread over a price range and sent in one request.

export interface CreatedSplitOrder {
  orders: Data[];
}

/** Client id of a single order, to find it after a lost response. */
const idOf = (requestId: string, index: number) => `${requestId}-${index}`;
const findSplitOrder = (
  { id, since }: SentRequest,
  requests: readonly FutureOrderRequest[],
): Observable<SearchResult<CreatedSplitOrder>> =>
  latestOrders(requests[0]?.symbol ?? '', since).pipe(
    map((latest) => {
      const orders = requests
        .map((request, index) => findPlacedOrder(latest, { id: idOf(id, index), since }, request))
        .filter((order) => order !== undefined);
      if (!orders.length) return undefined;
      // The exchange accepts all orders of a request or none, so this request has arrived. `undefined` would mean that it hasn't,
      // and the orders could be sent again. After an error, the result stays unknown.
      if (orders.length < requests.length) throw new Error('The list does not contain all orders yet');
      // The request only counts as cancelled if all orders ended without a fill.
      const remaining = orders.filter((order) => !isUntradedOrder(order));
      return remaining.length ? { orders: remaining } : new CancelledSince({ orders });
    }),
  );

/** Finds the orders of forms that were sent together, if their response was lost. */
export const findSplitOrderOfForms = (orders: readonly FutureUIOrderParams[], sent: SentRequest) =>
  findSplitOrder(sent, orders.map(sentRequestOf));

/** `txn_id`: the verification that large orders require. */
const postSplitOrder = (requests: readonly FutureOrderRequest[], requestId: string, txn_id: unknown = '') => {
  const orders = requests.map(({ price, amount, side, position_side, ask1, bid1 }, index) => ({
    ask1,
    bid1,
    price,
    amount,
    side,
    position_side,
    client_order_id: idOf(requestId, index),
    txn_id,
  }));
  // The server requires `confirmed_sensitive`. It doesn't replace the verification.
  const commonFields = { symbol: requests[0]?.symbol, confirmed_sensitive: true, txn_id };
  return changeFutures(
    '/order/batch',
    { ...commonFields, orders, client_order_id: requestId },
    { requestId },
  ).pipe(
    tap(refreshAfterOrder),
    map((response): CreatedSplitOrder => ({ orders: toRecordList(toRecordOrEmpty(response).orders) })),
  );
};

interface SplitOrderOptions extends Pick<
  Submission<FutureUIOrderParams[], CreatedSplitOrder>,
  'afterAccepted' | 'precondition' | 'followUp' | 'askUserToVerify' | 'onOutcome'
> {
  checks?: readonly PriceCheck<FutureUIOrderParams[]>[];
  /**
   * Set if the user closes a share of a position, such as 0.5, instead of an amount. The amount can then differ between attempts.
   */
  share?: number;
  /** Shows the orders before they are sent. Undefined if the user has turned this off. */
  confirm?: (requests: FutureOrderRequest[]) => Observable<boolean>;
}

/**
 * For recognising a repeated order that closes a share of a position, such as half of it. Its amount doesn't count, as it changes
 * with the position.
 */
const withoutAmount = <Order extends { amount?: string }>(order: Order): Order => ({
  ...order,
  amount: undefined,
});

const confirmImmediateFills = () =>
  AlertOb({
    title: $st('futures_please_note'),
    content: $st('grid_trade_conform_tips'),
    okText: $st('trade_enter'),
  });

/**
 * Whether the market price has moved into the price range by more than the tolerance, so that some orders are filled immediately.
 * Smaller moves need no confirmation, as no order is filled at a worse price than its limit.
 */
const isFarInRange = ({ side, high, low }: SplitOrderInput, currentPrice: Numeric = Number.NaN): boolean => {
  // The limit that the market price reaches first.
  const firstLimit = side === 'BUY' ? high : low;
  return isPriceOutOfTolerance(side, firstLimit, currentPrice);
};

/** Validates and sends the orders of a price range. The exchange accepts all of them or none. */
export const batchCreateCustomOrders = (
  splitOrder: SplitOrder,
  { checks = [], share, confirm, ...options }: SplitOrderOptions,
): Promise<ChangeOutcome<CreatedSplitOrder>> => {
  const { typed } = splitOrder;
  const { symbol } = typed.symbol;
  return submitOrder<FutureUIOrderParams[], CreatedSplitOrder>({
    ...options,
    lockKey: futuresOrderLockKey(symbol),
    // Positions can also be closed while the pair is under maintenance.
    pair: typed.reduceOnly ? undefined : typed.symbol,
    kind: 'futures.createSplit',
    // The server also receives the best prices of the order book that the user saw.
    choice: splitOrder.orders.map((order) => ({ ...order, ...displayedBestPrices(order.symbol) })),
    dedupeBy: (orders) =>
      share === undefined
        ? orders.map(userInputOf)
        : { share, orders: orders.map(withoutAmount).map(userInputOf) },
    checks: [
      () => void verifyCanGridTrade(splitOrder),
      ...withSharedPrices<FutureUIOrderParams[]>(
        ([first]) => fetchCurrentPrices(typed.symbol, { ...first }, 'LASTPRICE'),
        [
          ...checks,
          async ([first], currentPrices) => {
            if (!first) return undefined;
            const prices = await currentPrices;
            const { emptyErrors } = calculateSplitOrder(typed, prices);
            if (emptyErrors[0]) throw new Error($st(emptyErrors[0]));
            const fillsImmediately = splitOrder.willFilledPartial || isFarInRange(typed, prices.curPrice);
            return fillsImmediately ? { about: 'inRange', ask: confirmImmediateFills } : undefined;
          },
        ],
      ),
    ],
    confirm: confirm && ((orders) => confirm(requestsOf(orders))),
    send: (orders, requestId, txnID) => postSplitOrder(requestsOf(orders), requestId, txnID),
    find: (orders, sent) => {
      const requests = orders.map(sentRequestOf);
      return findSplitOrder(sent, share === undefined ? requests : requests.map(withoutAmount));
    },
    reload: refetchOrders,
  });
};
