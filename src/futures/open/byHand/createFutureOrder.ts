import { defer, forkJoin, map, type Observable } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { reliesOn, reliesOnNothing } from '@/change/basis';
import { CancelledSince, type SearchResult } from '@/change/change';
import { type CheckWarning, OutdatedError } from '@/change/checks';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { customAssets } from '@/futures/account/futuresAccount';
import { refetchAccount } from '@/futures/account/livePosition';
import { symbolSettingsOf } from '@/futures/account/symbolSettings';
import {
  atSamePrices,
  checkLevel,
  isPriceStillAcceptable,
  type PriceCheck,
  pricesOfNow,
} from '@/futures/open/stillAsSeen';
import { isOpenState, orderTypeOf } from '@/futures/orders/triggerOrder';
import { askFutures, rowsOf } from '@/futures/requests';
import { displayedBestPrices } from '@/market/depth/displayedBestPrices';
import { type Data, toNumberOrNaN } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { findBySpentAmount } from '@/order/findBySpentAmount';
import type { CreatedOrder } from '@/order/submit/postOrder';
import { type Submission, submitOrder } from '@/order/submit/submitOrder';
import { OrderSourceType } from '@/order/terms';
import { type FutureUIOrderParams, typedIn } from './futuresOrder';
import { postCustomOrder, postTwapOrderApi, readOrdersAnew } from './postOrder';
import { type FutureOrderRequest, sentRequestOf, verifyFuturesOrder } from './verifyFuturesOrder';

/** The latest orders of a pair, whether they still wait or not. */
export const latestOrders = (symbol: string, limit = 50): Observable<Data[]> =>
  forkJoin(
    ['/orders/active', '/orders/history'].map((path) =>
      askFutures(path, { symbol, symbol_type: 'PERP', limit }),
    ),
  ).pipe(map((replies) => replies.flatMap((reply) => rowsOf(reply, 'orders'))));

/** Answers name the types otherwise than requests: an order at the market can have several names. */
const isLimitType = (type: unknown) => CalculateUtils.isFuturesLimit(orderTypeOf(type));

/** With one position a pair, requests and answers may name its side or both. */
const oneSideOf = (side: unknown) => (side === 'BOTH' ? undefined : side);

/** What an order has traded, in the quote coin; nothing while that isn't told. */
const costOf = ({ filled, average }: Data): string | undefined => {
  const cost = new SafeDecimal(toNumberOrNaN(filled)).times(
    Number(filled) === 0 ? 0 : toNumberOrNaN(average),
  );
  return cost.isNaN() ? undefined : cost.toFixed();
};

/** What a stop or the exchange has placed bears no id, and can look just like what was sent. */
const isOfNobody = ({ source }: Data) =>
  source === OrderSourceType.TRIGGER || source === OrderSourceType.SYSTEM;

/** The one of some orders that a request has placed. What follows the book has its price from there. */
export const findPlaced = (
  orders: readonly Data[],
  sent: SentRequest,
  { type, side, position_side, amount, qty, spending, price, bbo_param }: Partial<FutureOrderRequest>,
): Data | undefined =>
  findBySpentAmount(
    orders
      .filter((order) => !isOfNobody(order))
      .map((order) => ({
        ...order,
        cost: costOf(order),
        isLimit: isLimitType(order.type),
        position_side: oneSideOf(order.position_side),
      })),
    sent,
    spending,
    (some) =>
      findCreatedRecord(
        some,
        sent,
        { id: 'id', ownId: 'client_order_id', time: 'timestamp' },
        {
          isLimit: type && isLimitType(type),
          side,
          position_side: oneSideOf(position_side),
          qty: amount ?? qty,
          price: bbo_param === undefined ? price : undefined,
        },
      ),
  );

/** Whether an order has ended without a trade. */
export const isUntradedOrder = ({ status, filled }: Data): boolean =>
  !isOpenState(status) && toNumberOrNaN(filled) === 0;

/** The order that a request has placed: for when its answer was lost. */
export const findFuturesOrder = (
  sent: SentRequest,
  request: FutureOrderRequest,
  /** What the request would be at another limit: where the book gave the price, that of the order on its way is the right one. */
  requestAt?: (price: string) => FutureOrderRequest,
): Observable<SearchResult<CreatedOrder>> =>
  latestOrders(request.symbol).pipe(
    map((orders) => {
      const found = requestAt
        ? orders.find(
            (order) =>
              toNumberOrNaN(order.price) > 0 && findPlaced([order], sent, requestAt(String(order.price))),
          )
        : findPlaced(orders, sent, request);
      if (!found) return undefined;
      const created = { id: String(found.id) };
      return isUntradedOrder(found) ? new CancelledSince(created) : created;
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
    form.isPriceSuggested && !form.level ? (price) => sentRequestOf({ ...form, price }) : undefined,
  );

/** What takes one order at a time. */
export const futuresOrderLockKey = (symbol: string) => `futures/order/${symbol}`;

interface Answers {
  /** How the user confirms an order that the server holds: `useCreateOrderCheck` gives it. */
  verify: CreateOrderVerify;
  /** Asks about a limit far from the market. */
  confirmPrice: (request: FutureOrderRequest) => CheckWarning;
  /** Further checks before the order is sent, such as how far a market order would move the price. */
  checks?: readonly PriceCheck<FutureUIOrderParams>[];
  /** Shows what will be sent; nothing for users who don't want to be asked. */
  confirm?: (request: FutureOrderRequest, form: FutureUIOrderParams) => Observable<boolean>;
  after?: (created: CreatedOrder, form: FutureUIOrderParams) => void;
  followUp?: Submission<FutureUIOrderParams, CreatedOrder>['followUp'];
  tell?: (end: ChangeOutcome<CreatedOrder>) => void;
}

/** Another device may have changed these settings since the form was filled in. */
export const reliesOnSettings = ({
  symbol,
  reduceOnly,
  leverage,
  marginType,
  positionMode,
}: FutureUIOrderParams) =>
  reduceOnly
    ? reliesOnNothing('an order that only closes depends on none of these settings')
    : reliesOn({
        seen: { leverage, marginType, positionMode },
        load: () =>
          defer(async () => {
            const [settings] = await Promise.all([
              queries.fetch({ ...symbolSettingsOf(symbol.symbol), freshFor: 0 }),
              refetchAccount(),
            ]);
            return {
              leverage: settings.leverage,
              marginType: settings.marginType,
              positionMode: customAssets.read()?.positionMode ?? positionMode,
            };
          }),
      });

const pricesFor = async (form: FutureUIOrderParams): ReturnType<typeof pricesOfNow> => {
  const { symbol, orderType, reduceOnly, level, curPrice, markPrice } = form;
  const isMarket = CalculateUtils.isFuturesMarket(orderType);
  // A position can be closed at any price: who wants out doesn't wait for one.
  if (reduceOnly && (isMarket || level)) return { curPrice, markPrice };
  return pricesOfNow(symbol, form, isMarket ? 'LASTPRICE' : undefined);
};

/** The form at the prices of now. Throws where these are no longer what its user has seen. */
const formOfNow = async (
  form: FutureUIOrderParams,
  told: ReturnType<typeof pricesOfNow>,
): Promise<FutureUIOrderParams> => {
  const { symbol, side, orderType, reduceOnly, level, price, curPrice } = form;
  const [prices] = await Promise.all([
    told,
    level && !reduceOnly && checkLevel(symbol, side, level.tier, price),
  ]);
  const hangsOnPrice = CalculateUtils.isFuturesMarket(orderType) && !reduceOnly;
  if (hangsOnPrice && !isPriceStillAcceptable(side, prices.curPrice, curPrice)) throw new OutdatedError();
  return { ...form, ...prices };
};

export const createFutureOrder = (
  form: FutureUIOrderParams,
  { confirmPrice, confirm, checks = [], after, ...answers }: Answers,
): Promise<ChangeOutcome<CreatedOrder>> => {
  let begin = 0;
  return submitOrder<FutureUIOrderParams, CreatedOrder>({
    ...answers,
    lockKey: futuresOrderLockKey(form.symbol.symbol),
    what: 'futures.create',
    pair: form.reduceOnly ? undefined : form.symbol,
    choice: { ...form, ...displayedBestPrices(form.symbol) },
    basis: reliesOnSettings(form),
    dedupeBy: typedIn,
    checks: [
      // What is wrong with the form itself is told at once.
      (chosen) => void verifyFuturesOrder(chosen),
      ...atSamePrices<FutureUIOrderParams>(pricesFor, [
        ...checks,
        async (chosen, prices) => {
          const { request, status } = verifyFuturesOrder(await formOfNow(chosen, prices));
          return status !== 'LimitPriceExceed' || confirmPrice(request);
        },
      ]),
    ],
    confirm: confirm && ((chosen) => confirm(verifyFuturesOrder(chosen).request, chosen)),
    send: (chosen, once, txnID) => {
      const { request, isTwap } = verifyFuturesOrder(chosen);
      begin = now();
      return (isTwap ? postTwapOrderApi : postCustomOrder)(request, once, txnID);
    },
    find: findOrderOfForm,
    reload: readOrdersAnew,
    after: (created, chosen) => {
      getTradeDependencyInstance().report('create_future_order_success', {
        symbol: chosen.symbol.symbol,
        orderType: chosen.orderType,
        investSide: chosen.investSide,
        leverage: chosen.leverage,
        duration: now() - begin,
      });
      after?.(created, chosen);
    },
  });
};
