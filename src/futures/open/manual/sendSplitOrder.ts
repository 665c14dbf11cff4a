import { map, type Observable, tap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { isPriceOutOfTolerance } from '@/change/priceMoves';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { fetchCurrentPrices, type PriceCheck, withSharedPrices } from '@/futures/open/sharedPrices';
import { changeFutures } from '@/futures/requests';
import { displayedBestPrices } from '@/market/depth/displayedBestPrices';
import { toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import type { Numeric } from '@/network/number/SafeDecimal';
import { type Submission, submitOrder } from '@/order/submit/submitOrder';
import { futuresOrderLockKey } from './createFutureOrder';
import { clientIdOf, type CreatedSplitOrder, findSplitOrder } from './findSplitOrder';
import { type FutureUIOrderParams, userInputOf } from './futuresOrder';
import { refetchOrders, refreshAfterOrder } from './postOrder';
import { type SplitOrder, calculateSplitOrder, validatedRequestsOf, verifyCanGridTrade } from './splitOrder';
import type { SplitOrderInput } from './splitOrderInput';
import { type FutureOrderRequest, sentRequestOf } from './verifyFuturesOrder';

/** `txn_id`: the verification that large orders require. */
const postSplitOrder = (requests: readonly FutureOrderRequest[], requestId: string, txn_id: unknown = '') => {
  const orders = requests.map(({ price, amount, side, position_side, ask1, bid1 }, index) => ({
    ask1,
    bid1,
    price,
    amount,
    side,
    position_side,
    client_order_id: clientIdOf(requestId, index),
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

/** Validates the price range with the current prices, and asks whether to send orders that would be filled immediately. */
const checkRange =
  ({ typed, willFilledPartial: wasInRange }: SplitOrder): PriceCheck<FutureUIOrderParams[]> =>
  async (orders, currentPrices) => {
    if (!orders.length) return undefined;
    const prices = await currentPrices;
    const [problem] = calculateSplitOrder(typed, prices).emptyErrors;
    if (problem) throw new Error($st(problem));
    // `wasInRange`: already at the price that the user saw.
    const fillsImmediately = wasInRange || isFarInRange(typed, prices.curPrice);
    return fillsImmediately ? { about: 'inRange', ask: confirmImmediateFills } : undefined;
  };

/** Validates and sends a split order. The exchange accepts all of its orders or none. */
export const batchCreateCustomOrders = (
  splitOrder: SplitOrder,
  { checks = [], share, confirm, ...options }: SplitOrderOptions,
): Promise<ChangeOutcome<CreatedSplitOrder>> => {
  const pair = splitOrder.typed.symbol;
  /** The amount for a share of a position changes with the position, so it can't identify an order. */
  const withoutChangingAmounts = <Order extends { amount?: string }>(orders: readonly Order[]) =>
    share === undefined ? orders : orders.map((order) => ({ ...order, amount: undefined }));
  return submitOrder<FutureUIOrderParams[], CreatedSplitOrder>({
    ...options,
    lockKey: futuresOrderLockKey(pair.symbol),
    // Positions can also be closed while the pair is under maintenance.
    pair: splitOrder.typed.reduceOnly ? undefined : pair,
    kind: 'futures.createSplit',
    // The server also receives the best prices of the order book that the user saw.
    choice: splitOrder.orders.map((order) => ({ ...order, ...displayedBestPrices(order.symbol) })),
    dedupeBy: (orders) => {
      const inputs = withoutChangingAmounts(orders).map(userInputOf);
      return share === undefined ? inputs : { share, orders: inputs };
    },
    checks: [
      () => void verifyCanGridTrade(splitOrder),
      ...withSharedPrices<FutureUIOrderParams[]>(
        // All orders contain the same displayed prices.
        ([first]) => fetchCurrentPrices(pair, { ...first }, 'LASTPRICE'),
        [...checks, checkRange(splitOrder)],
      ),
    ],
    confirm: confirm && ((orders) => confirm(validatedRequestsOf(orders))),
    send: (orders, requestId, txnID) => postSplitOrder(validatedRequestsOf(orders), requestId, txnID),
    // Doesn't validate the orders again: if they have arrived, they have used up the balance.
    find: (orders, sent) => findSplitOrder(sent, withoutChangingAmounts(orders.map(sentRequestOf))),
    reload: refetchOrders,
  });
};
