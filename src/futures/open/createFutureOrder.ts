import { forkJoin, map, type Observable } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { findSent, type Sent } from '@/component/change/findSent';
import type { End } from '@/component/change/tellEnd';
import { seenBest } from '@/market/depth/seenBest';
import { now } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { queries } from '@/network/query/queries';
import { type Data, recordsOf } from '@/trade_api/orders/fields';
import { type OrderCheck, submitOrder } from '@/trade_api/submit/submitOrder';
import { CalculateUtils } from '../account/CalculateUtils';
import { readAccountAnew } from '../account/livePosition';
import { askFutures } from '../account/requests';
import { symbolSettingsOf } from '../account/symbolSettings';
import { type FutureUIOrderParams, typedIn } from './futuresOrder';
import { type CreatedOrder, postCustomOrder, postTwapOrderApi } from './postOrder';
import { isLevelLive, isPriceAsSeen } from './stillAsSeen';
import { type FutureOrderRequest, verifyFuturesOrder } from './verifyFuturesOrder';

/** The latest orders of a pair, whether they still wait or not. */
export const latestOrders = (symbol: string, limit = 50): Observable<Data[]> =>
  forkJoin(
    ['/orders/active', '/orders/history'].map((path) =>
      askFutures<Data>(path, { symbol, symbol_type: 'PERP', limit }),
    ),
  ).pipe(map((replies) => replies.flatMap(({ orders }) => recordsOf(orders))));

/** The one of some orders that a request has placed. What follows the book has its price from there. */
export const findPlaced = (
  orders: readonly Data[],
  sent: Sent,
  { side, amount, qty, price, bbo_param }: Partial<FutureOrderRequest>,
): Data | undefined =>
  findSent(
    orders,
    sent,
    { id: 'id', ownId: 'client_order_id', time: 'timestamp' },
    { side, qty: amount ?? qty, price: bbo_param === undefined ? price : undefined },
  );

/** The order that a request has placed: for when its answer was lost. */
export const findFuturesOrder = (
  sent: Sent,
  request: FutureOrderRequest,
): Observable<CreatedOrder | undefined> =>
  latestOrders(request.symbol).pipe(
    map((orders) => findPlaced(orders, sent, request)),
    map((order) => order && { id: String(order.id) }),
  );

/** What takes one order at a time. */
export const futuresOrderInWork = (symbol: string) => `futures/order/${symbol}`;

interface Answers {
  /** How the user confirms an order that the server holds: `useCreateOrderCheck` gives it. */
  verify: CreateOrderVerify;
  /** Asks about a limit far from the market: false stops the order. */
  confirmPrice: (request: FutureOrderRequest) => Observable<boolean>;
  /** What else is looked at before, such as how far a market order would move the price. */
  checks?: readonly OrderCheck<FutureUIOrderParams>[];
  /** Shows what will be sent; nothing for users who don't want to be asked. */
  confirm?: (request: FutureOrderRequest, form: FutureUIOrderParams) => Observable<boolean>;
  after?: (created: CreatedOrder, form: FutureUIOrderParams) => void;
  guard?: (created: CreatedOrder) => void;
  tell?: (end: End<CreatedOrder>) => void;
}

/** Another device may have changed how the pair is traded while the sheet was open. Closing needs neither. */
export const isTradedAsSaid = async ({ symbol, reduceOnly, leverage, marginType }: FutureUIOrderParams) => {
  if (reduceOnly) return true;
  const settings = await queries.fetch({ ...symbolSettingsOf(symbol.symbol), freshFor: 0 });
  return settings.leverage === leverage && settings.marginType === marginType;
};

export const createFutureOrder = (
  form: FutureUIOrderParams,
  { confirmPrice, confirm, checks = [], after, ...answers }: Answers,
): Promise<End<CreatedOrder>> => {
  let begin = 0;
  return submitOrder<FutureUIOrderParams, CreatedOrder>({
    ...answers,
    thing: futuresOrderInWork(form.symbol.symbol),
    choice: { ...form, ...seenBest(form.symbol) },
    sameBy: typedIn,
    checks: [
      (chosen) => {
        const { request, status } = verifyFuturesOrder(chosen);
        if (status === 'LimitPriceExceed') return confirmPrice(request);
      },
      ...checks,
    ],
    confirm: confirm && ((chosen) => confirm(verifyFuturesOrder(chosen).request, chosen)),
    stillHolds: async (chosen) => {
      const { symbol, side, reduceOnly, orderType, curPrice, level } = chosen;
      if (!(await isTradedAsSaid(chosen))) return false;
      if (level) return isLevelLive(symbol, side, level.tier);
      // A position can be closed at any price.
      return (
        reduceOnly || !CalculateUtils.isFuturesMarket(orderType) || isPriceAsSeen(symbol, side, curPrice)
      );
    },
    send: (chosen, once, txnID) => {
      const { request, isTwap } = verifyFuturesOrder(chosen);
      begin = now();
      return (isTwap ? postTwapOrderApi : postCustomOrder)(request, once, txnID);
    },
    find: (chosen, sent) => findFuturesOrder(sent, verifyFuturesOrder(chosen).request),
    reload: readAccountAnew,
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
