import { map, type Observable, tap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { CancelledSince, type SearchResult } from '@/change/change';
import { isPriceOutOfTolerance } from '@/change/priceMoves';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { fetchCurrentPrices, type PriceCheck, withSharedPrices } from '@/futures/open/sharedPrices';
import type { FeeType } from '@/futures/pair/feeRates';
import { GridUtils, type PriceSteps, roundToPriceDecimals } from '@/futures/pair/gridPrices';
import { changeFutures } from '@/futures/requests';
import { displayedBestPrices } from '@/market/depth/displayedBestPrices';
import { type Data, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { tradeError } from '@/order/errors/tradeErrors';
import { type Submission, submitOrder } from '@/order/submit/submitOrder';
import { TradeValidator } from '@/order/submit/TradeValidator';
import { findPlacedOrder, futuresOrderLockKey, isUntradedOrder, latestOrders } from './createFutureOrder';
import { fillForm, type FilledForm, type LivePrices, type TypedOrder } from './fillForm';
import { type FutureUIOrderParams, orderSizeOf, userInputOf } from './futuresOrder';
import type { TradeTerms } from './orderFigures';
import { maxOrderSizeOf } from './orderLimits';
import { refetchOrders, refreshAfterOrder } from './postOrder';
import { type FutureOrderRequest, sentRequestOf, verifyFuturesOrder } from './verifyFuturesOrder';

// Limit orders spread over a price range and sent in one request.

export interface EnteredGrid extends Omit<TypedOrder, 'orderType' | 'price' | 'amount'> {
  low: string;
  high: string;
  count: number;
  steps: PriceSteps;
  /** Amount of each order: in the base coin, or in the quote coin if `investSide` is `quote` (value) or `cost` (margin). */
  amount: string;
}

type GridProblem =
  | ReturnType<typeof GridUtils.checkRequiredParamsEmpty>[number]
  | 'gird_price_range_error'
  | 'trade_grid_bottom_gt_cur_price'
  | 'trade_grid_top_lt_cur_price'
  | 'futures_grid_close_min_base';

export interface FilledGrid {
  /** Text ids of missing and invalid input. If there is any, no orders are calculated. */
  emptyErrors: GridProblem[];
  typed: EnteredGrid;
  orders: FutureUIOrderParams[];
  /** All orders combined into one. Undefined if the range is invalid or the amount missing. */
  whole?: FilledForm;
  /** Total quantity. Each order is rounded separately. */
  quantity: SafeDecimal;
  /** Maximum total amount, in the unit of the input. Undefined until prices are entered. */
  maxAmount?: SafeDecimal;
  feeType: FeeType;
  /** Some orders will be filled immediately. */
  willFilledPartial: boolean;
}

const problemsOf = (grid: EnteredGrid, { curPrice }: LivePrices): GridProblem[] => {
  const { low, high, count, side, reduceOnly, amount, investSide, symbol } = grid;
  const missing = GridUtils.checkRequiredParamsEmpty(high, low, count);
  if (missing.length) return missing;
  const [top, bottom, current] = [high, low, curPrice].map((price) => new SafeDecimal(orNaN(price)));
  if (!top || !bottom || !top.greaterThan(bottom) || count < 2) return ['gird_price_range_error'];
  // If the whole range is beyond the market price, all orders would be filled immediately.
  if (current?.greaterThan(0) && side === 'BUY' && bottom.greaterThan(current))
    return ['trade_grid_bottom_gt_cur_price'];
  if (current?.greaterThan(0) && side === 'SELL' && top.lessThan(current))
    return ['trade_grid_top_lt_cur_price'];
  // `true`: limits of orders that only close.
  const [minQuantity] = TradeValidator.getLimitQtyRange(symbol, low, true);
  const isTooSmall =
    reduceOnly && investSide === 'base' && minQuantity.greaterThan(amount) && Number(amount) > 0;
  return isTooSmall ? ['futures_grid_close_min_base'] : [];
};

/** Maximum total amount, in the unit of the input: what the balance or position allows, and the pair's limit for each order. */
export const maxGridAmount = (
  { symbol, investSide, low, count, reduceOnly }: EnteredGrid,
  { form, maxTogether }: Pick<FilledForm, 'form' | 'maxTogether'>,
): SafeDecimal => {
  if (reduceOnly) return maxTogether;
  // A value buys most at the lowest price. A maximum quantity doesn't depend on the price.
  const maxOrderSize = maxOrderSizeOf(symbol, low, { isBase: investSide === 'base', isMarket: false });
  const maxPerOrder = investSide === 'cost' ? maxOrderSize.div(form.leverage || 1) : maxOrderSize;
  return SafeDecimal.min(maxTogether, maxPerOrder.times(count));
};

const sum = (figures: readonly Numeric[]) => SafeDecimal.sum(0, ...figures);

/** Calculates the orders of a grid and their totals. Without `terms`, which are undefined while loading, the limits are 0. */
export const fillGrid = (grid: EnteredGrid, livePrices: LivePrices, terms?: TradeTerms): FilledGrid => {
  const { low, high, count, steps, amount, ...sharedFields } = grid;
  const { symbol, side, investSide } = sharedFields;
  const emptyErrors = problemsOf(grid, livePrices);
  if (emptyErrors.length)
    return {
      emptyErrors,
      typed: grid,
      orders: [],
      quantity: sum([]),
      willFilledPartial: false,
      feeType: 'taker',
    };

  const limitOrder = { ...sharedFields, orderType: 'LIMIT' } as const;
  const orders = GridUtils.getPriceInterverArr(high, low, count, steps).map((exact) => {
    const price = roundToPriceDecimals(exact, symbol).toFixed();
    const { form } = fillForm({ ...limitOrder, amount, price }, livePrices, terms);
    // Margin, leverage and the position to close are checked for all orders together.
    return { ...form, canBuy: undefined, esNotional: undefined, closing: undefined };
  });
  const sizes = orders.map(orderSizeOf);
  const [quantity, value] = [sum(sizes.map((size) => size.quantity)), sum(sizes.map((size) => size.value))];
  const isEmpty = quantity.isZero();
  const prices = sizes.map((size) => size.tradePrice);
  /**
   * Average price of the coins, which the maximum amount depends on. Orders of equal value buy more coins at lower prices: theirs
   * is the harmonic mean, also before an amount is entered.
   */
  const averagePrice = () => {
    if (!isEmpty) return value.div(quantity);
    if (investSide === 'base') return sum(prices).div(count);
    return new SafeDecimal(count).div(sum(prices.map((price) => new SafeDecimal(1).div(price))));
  };
  const whole = fillForm(
    {
      ...limitOrder,
      // The pair's limits apply to single orders.
      symbol: { ...symbol, limit: undefined },
      amount: investSide === 'base' ? quantity.toFixed() : new SafeDecimal(amount).times(count).toFixed(),
      price: averagePrice().toFixed(),
    },
    livePrices,
    terms,
    count,
  );
  const current = new SafeDecimal(orNaN(livePrices.curPrice));
  const willFilledPartial = side === 'BUY' ? current.lessThan(high) : current.greaterThan(low);
  return {
    emptyErrors,
    typed: grid,
    orders,
    whole: isEmpty ? undefined : whole,
    quantity,
    maxAmount: maxGridAmount(grid, whole),
    willFilledPartial,
    // The higher fee rate, as some orders may trade immediately.
    feeType: willFilledPartial || current.isNaN() ? 'taker' : 'maker',
  };
};

const requestsOf = (orders: readonly FutureUIOrderParams[]) =>
  orders.map((order) => verifyFuturesOrder(order).request);

/** Validates each order, then their total. Throws a `TradeError`. */
export const verifyCanGridTrade = ({ orders, whole }: FilledGrid): FutureOrderRequest[] => {
  // Starts with the order that is most likely below the minimum, so that the error covers all. Orders of equal quantity have the
  // smallest value at the lowest price, those of equal value the smallest quantity at the highest.
  requestsOf(orders[0]?.investSide === 'base' ? orders : orders.toReversed());
  const requests = requestsOf(orders);
  if (!whole) throw tradeError('TRADE_NO_INVEST');
  if (whole.broken) throw whole.broken;
  return requests;
};

export interface CreatedGrid {
  orders: Data[];
}

/** Client id of a single order, to find it after a lost response. */
const idOf = (requestId: string, index: number) => `${requestId}-${index}`;
const findGrid = (
  { id, since }: SentRequest,
  requests: readonly FutureOrderRequest[],
): Observable<SearchResult<CreatedGrid>> =>
  latestOrders(requests[0]?.symbol ?? '', since).pipe(
    map((latest) => {
      const orders = requests
        .map((request, index) => findPlacedOrder(latest, { id: idOf(id, index), since }, request))
        .filter((order) => order !== undefined);
      if (!orders.length) return undefined;
      // The exchange accepts all orders of a request or none. So the request has arrived, and must not be repeated.
      if (orders.length < requests.length) throw new Error('The list does not contain all orders yet');
      // The request only counts as cancelled if all orders ended without a fill.
      const remaining = orders.filter((order) => !isUntradedOrder(order));
      return remaining.length ? { orders: remaining } : new CancelledSince({ orders });
    }),
  );

/** Finds the orders of forms that were sent together, if their response was lost. */
export const findGridOfForms = (orders: readonly FutureUIOrderParams[], sent: SentRequest) =>
  findGrid(sent, orders.map(sentRequestOf));

/** `txn_id`: the verification that large orders require. */
const postGrid = (requests: readonly FutureOrderRequest[], requestId: string, txn_id: unknown = '') => {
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
    { once: requestId },
  ).pipe(
    tap(refreshAfterOrder),
    map((response): CreatedGrid => ({ orders: toRecordList(toRecordOrEmpty(response).orders) })),
  );
};

interface GridOptions extends Pick<
  Submission<FutureUIOrderParams[], CreatedGrid>,
  'after' | 'precondition' | 'followUp' | 'verify' | 'onOutcome'
> {
  checks?: readonly PriceCheck<FutureUIOrderParams[]>[];
  /** Share of the position that the orders close, if the user chose one: see `ClosedPart`. */
  share?: number;
  /** Shows the orders before they are sent. Undefined if the user has turned this off. */
  confirm?: (requests: FutureOrderRequest[]) => Observable<boolean>;
}

/** For a share of a position, the amount can differ between attempts. */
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

/** Validates and sends the orders of a price range. The exchange accepts all of them or none. */
export const batchCreateCustomOrders = (
  grid: FilledGrid,
  { checks = [], share, confirm, ...options }: GridOptions,
): Promise<ChangeOutcome<CreatedGrid>> => {
  const { typed } = grid;
  const { symbol } = typed.symbol;
  return submitOrder<FutureUIOrderParams[], CreatedGrid>({
    ...options,
    lockKey: futuresOrderLockKey(symbol),
    // Positions can also be closed while the pair is under maintenance.
    pair: typed.reduceOnly ? undefined : typed.symbol,
    kind: 'futures.createSplit',
    // The server also receives the best prices of the order book that the user saw.
    choice: grid.orders.map((order) => ({ ...order, ...displayedBestPrices(order.symbol) })),
    dedupeBy: (orders) =>
      share === undefined
        ? orders.map(userInputOf)
        : { share, orders: orders.map(withoutAmount).map(userInputOf) },
    checks: [
      () => void verifyCanGridTrade(grid),
      ...withSharedPrices<FutureUIOrderParams[]>(
        ([first]) => fetchCurrentPrices(typed.symbol, { ...first }, 'LASTPRICE'),
        [
          ...checks,
          async ([first], currentPrices) => {
            if (!first) return undefined;
            const prices = await currentPrices;
            const { emptyErrors } = fillGrid(typed, prices);
            if (emptyErrors[0]) throw new Error($st(emptyErrors[0]));
            const { side, high, low } = typed;
            // Whether some orders would be filled immediately, at the tap or by now. They keep their limits, so if the price has
            // only just reached the range since, no warning is needed.
            const isReached =
              grid.willFilledPartial ||
              isPriceOutOfTolerance(side, side === 'BUY' ? high : low, prices.curPrice ?? Number.NaN);
            return isReached ? { about: 'inRange', ask: confirmImmediateFills } : undefined;
          },
        ],
      ),
    ],
    confirm: confirm && ((orders) => confirm(requestsOf(orders))),
    send: (orders, requestId, txnID) => postGrid(requestsOf(orders), requestId, txnID),
    find: (orders, sent) => {
      const requests = orders.map(sentRequestOf);
      return findGrid(sent, share === undefined ? requests : requests.map(withoutAmount));
    },
    reload: refetchOrders,
  });
};
