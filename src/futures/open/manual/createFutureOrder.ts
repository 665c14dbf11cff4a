import { defer, forkJoin, map, type Observable } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { CancelledSince, type SearchResult } from '@/change/change';
import { type CheckWarning, OutdatedError } from '@/change/checks';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { customAssets } from '@/futures/account/futuresAccount';
import { refetchAccount } from '@/futures/account/livePosition';
import { symbolSettingsOf } from '@/futures/account/symbolSettings';
import {
  checkBookLevel,
  fetchCurrentPrices,
  isPriceStillAcceptable,
  type PriceCheck,
  withSharedPrices,
} from '@/futures/open/sharedPrices';
import type { CreatedOrder } from '@/futures/orders/manualOrder';
import { isOpenState, orderTypeOf } from '@/futures/orders/triggerOrder';
import { queryFutures, readPage } from '@/futures/requests';
import { displayedBestPrices } from '@/market/depth/displayedBestPrices';
import { type Data, toNumberOrNaN } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { rowsSince } from '@/network/query/pagesUntil';
import { queries } from '@/network/query/queries';
import { findBySpentAmount } from '@/order/findBySpentAmount';
import { type Submission, submitOrder } from '@/order/submit/submitOrder';
import { OrderSourceType } from '@/order/terms';
import { type FutureUIOrderParams, orderSizeOf, userInputOf } from './futuresOrder';
import { closedQuantityOf } from './orderFigures';
import { postCustomOrder, postTwapOrderApi, refetchOrders } from './postOrder';
import { type FutureOrderRequest, sentRequestOf, verifyFuturesOrder } from './verifyFuturesOrder';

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

/** In one-way mode, requests and responses may contain either the side or BOTH. */
const definiteSideOf = (side: unknown) => (side === 'BOTH' ? undefined : side);

/** Filled value in the quote coin. Undefined if the response lacks it. */
const costOf = ({ filled, average }: Data): string | undefined => {
  const cost = new SafeDecimal(toNumberOrNaN(filled)).times(
    Number(filled) === 0 ? 0 : toNumberOrNaN(average),
  );
  return cost.isNaN() ? undefined : cost.toFixed();
};

/** Orders placed by a trigger or by the exchange have no client id, and can equal the order that was sent. */
const isPlacedByExchange = ({ source }: Data) =>
  source === OrderSourceType.TRIGGER || source === OrderSourceType.SYSTEM;

/**
 * Finds the order that a request has placed. Market orders by value have no quantity to compare, so their cost must match
 * `spending`. If the price comes from the order book, it isn't compared.
 */
export const findPlacedOrder = (
  orders: readonly Data[],
  sent: SentRequest,
  { type, side, position_side, amount, qty, spending, price, bbo_param }: Partial<FutureOrderRequest>,
): Data | undefined =>
  findBySpentAmount(
    orders
      .filter((order) => !isPlacedByExchange(order))
      .map((order) => ({
        ...order,
        cost: costOf(order),
        isLimit: isLimitType(order.type),
        position_side: definiteSideOf(order.position_side),
      })),
    sent,
    spending,
    (candidates) =>
      findCreatedRecord(
        candidates,
        sent,
        { id: 'id', requestId: 'client_order_id', time: 'timestamp' },
        {
          isLimit: type && isLimitType(type),
          side,
          position_side: definiteSideOf(position_side),
          // TWAP orders have `qty` instead of `amount`.
          qty: amount ?? qty,
          price: bbo_param === undefined ? price : undefined,
        },
      ),
  );

/** Whether an order ended without a fill. */
export const isUntradedOrder = ({ status, filled }: Data): boolean =>
  !isOpenState(status) && toNumberOrNaN(filled) === 0;

/** Finds the order that a request has placed, after a lost response. */
export const findFuturesOrder = (
  sent: SentRequest,
  request: FutureOrderRequest,
  /** Returns the request for another limit price. Used if the order book suggested the price, which may have changed. */
  requestAt?: (price: string) => FutureOrderRequest,
): Observable<SearchResult<CreatedOrder>> =>
  latestOrders(request.symbol, sent.since).pipe(
    map((orders) => {
      const own = orders.filter(({ client_order_id }) => client_order_id === sent.id);
      const match = requestAt
        ? [...own, ...orders].find(
            (order) =>
              toNumberOrNaN(order.price) > 0 &&
              findPlacedOrder([order], sent, requestAt(String(order.price))),
          )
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
    // For an order at a `level` of the order book, prices aren't compared at all.
    form.isPriceSuggested && !form.level ? (price) => sentRequestOf({ ...form, price }) : undefined,
  );

/** Lock for new orders of a pair. */
export const futuresOrderLockKey = (symbol: string) => `futures/order/${symbol}`;

interface OrderOptions {
  /** Confirms large orders, which the server holds back: see `useCreateOrderCheck`. */
  verify: CreateOrderVerify;
  /** Asks for confirmation if the limit is far from the market price. */
  confirmPrice: (request: FutureOrderRequest) => CheckWarning;
  /** Further checks before the order is sent. They throw an error to stop it, or return a warning that the user must confirm. */
  checks?: readonly PriceCheck<FutureUIOrderParams>[];
  /** Shows the order before it is sent. Undefined if the user has turned this off. */
  confirm?: (request: FutureOrderRequest, form: FutureUIOrderParams) => Observable<boolean>;
  /** Called after an accepted order. */
  after?: (created: CreatedOrder, form: FutureUIOrderParams) => void;
  /** The step that follows the order, such as setting its stop-loss. */
  followUp?: Submission<FutureUIOrderParams, CreatedOrder>['followUp'];
  /** Reports the outcome to the user, instead of the default messages. */
  onOutcome?: (outcome: ChangeOutcome<CreatedOrder>) => void;
}

/**
 * Checks the settings of the pair, and which part of the order closes an opposite position (`closing`). Another device or a
 * stop-loss may have changed them since the form was filled in.
 */
export const expectTermsUnchanged = (form: FutureUIOrderParams) => {
  const { symbol, side, reduceOnly, leverage, marginType, positionMode, closing } = form;
  return reduceOnly
    ? noPrecondition('an order that only closes depends on none of these terms')
    : expectUnchanged({
        displayed: { leverage, marginType, positionMode, closing },
        load: () =>
          defer(async () => {
            const [settings] = await Promise.all([
              queries.fetch({ ...symbolSettingsOf(symbol.symbol), staleTime: 0 }),
              // Updates `customAssets`.
              refetchAccount(),
            ]);
            const asset = customAssets.read();
            const { quantity } = orderSizeOf(form);
            return {
              leverage: settings.leverage,
              marginType: settings.marginType,
              positionMode: asset?.positionMode ?? positionMode,
              closing:
                asset && closing !== undefined
                  ? closedQuantityOf(asset, { symbol, side, quantity }).toFixed()
                  : closing,
            };
          }),
      });
};

const fetchPricesFor = async (form: FutureUIOrderParams): ReturnType<typeof fetchCurrentPrices> => {
  const { symbol, orderType, reduceOnly, level, curPrice, markPrice } = form;
  const isMarket = CalculateUtils.isFuturesMarket(orderType);
  // Closing at the market price or at a level of the order book must not wait for a price.
  if (reduceOnly && (isMarket || level)) return { curPrice, markPrice };
  // Market orders are only sent with a current last price. Others can fall back to the displayed one.
  return fetchCurrentPrices(symbol, form, isMarket ? 'LASTPRICE' : undefined);
};

/** Updates the prices of a form. Throws if they differ too much from the displayed ones. */
const withCurrentPrices = async (
  form: FutureUIOrderParams,
  currentPrices: ReturnType<typeof fetchCurrentPrices>,
): Promise<FutureUIOrderParams> => {
  const { symbol, side, orderType, reduceOnly, level, price, curPrice } = form;
  const [prices] = await Promise.all([
    currentPrices,
    level && !reduceOnly && checkBookLevel(symbol, side, level.tier, price),
  ]);
  const dependsOnPrice = CalculateUtils.isFuturesMarket(orderType) && !reduceOnly;
  if (dependsOnPrice && !isPriceStillAcceptable(side, prices.curPrice, curPrice)) throw new OutdatedError();
  return { ...form, ...prices };
};

/** Checks, confirms and sends the order of a form, which can also be a TWAP order. */
export const createFutureOrder = (
  form: FutureUIOrderParams,
  { confirmPrice, confirm, checks = [], after, ...options }: OrderOptions,
): Promise<ChangeOutcome<CreatedOrder>> => {
  let startTime = 0;
  return submitOrder<FutureUIOrderParams, CreatedOrder>({
    ...options,
    lockKey: futuresOrderLockKey(form.symbol.symbol),
    kind: 'futures.create',
    // Closing is also allowed while the pair is under maintenance.
    pair: form.reduceOnly ? undefined : form.symbol,
    // The request contains the best prices that the user saw.
    choice: { ...form, ...displayedBestPrices(form.symbol) },
    precondition: expectTermsUnchanged(form),
    dedupeBy: userInputOf,
    checks: [
      // Validates the form before any request.
      (choice) => void verifyFuturesOrder(choice),
      ...withSharedPrices<FutureUIOrderParams>(fetchPricesFor, [
        ...checks,
        async (choice, prices) => {
          const { request, status } = verifyFuturesOrder(await withCurrentPrices(choice, prices));
          return status !== 'LimitPriceExceed' || confirmPrice(request);
        },
      ]),
    ],
    confirm: confirm && ((choice) => confirm(verifyFuturesOrder(choice).request, choice)),
    // After `verify`, the order is sent again, with `txnID` as the proof.
    send: (choice, requestId, txnID) => {
      const { request, isTwap } = verifyFuturesOrder(choice);
      startTime = now();
      return (isTwap ? postTwapOrderApi : postCustomOrder)(request, requestId, txnID);
    },
    find: findOrderOfForm,
    reload: refetchOrders,
    after: (created, choice) => {
      getTradeDependencyInstance().report('create_future_order_success', {
        symbol: choice.symbol.symbol,
        orderType: choice.orderType,
        investSide: choice.investSide,
        leverage: choice.leverage,
        duration: now() - startTime,
      });
      after?.(created, choice);
    },
  });
};
