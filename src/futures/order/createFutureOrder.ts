import { catchError, concat, first, map, type Observable, of, throwError } from 'rxjs';
import {
  type CreateOrderVerify,
  createOrderWithVerify,
} from '@/account/verification/order/createOrderWithVerify';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { now } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { isRecord } from '@/network/values';
import type { Data } from '@/trade_api/orders/fields';
import { askFutures, changeFutures, pageOf } from '../account/requests';
import type { FutureUIOrderParams } from './futuresOrder';
import { type FutureOrderRequest, verifyFuturesOrder } from './verifyFuturesOrder';

export interface CreatedOrder {
  id: string;
}

export const postCustomOrder = (request: Data, once: string): Observable<CreatedOrder> =>
  changeFutures('/apis/fapi/v2/order', request, { once });

/** For orders that are too large to reach the market at once. */
export const postTwapOrderApi = (request: Data, once: string): Observable<CreatedOrder> =>
  changeFutures('/order/twap', request, { once });

/** The order that a request has placed, by the request's id: for when its answer was lost. */
export const findFuturesOrder = (once: string, symbol: string): Observable<CreatedOrder | undefined> =>
  concat(
    ...['/orders/active', '/orders/history'].map((path) =>
      askFutures<Data>(path, { symbol, symbol_type: 'PERP', limit: 50 }),
    ),
  ).pipe(
    map((reply) =>
      pageOf<Data>(reply, 'orders').rows.find(({ client_order_id }) => client_order_id === once),
    ),
    first((order) => order !== undefined, undefined),
    map((order) => order && { id: String(order.id) }),
  );

/** An order that the server holds goes through with the id that the user's confirmation gives. */
export const confirmHeldOrder =
  (verify: CreateOrderVerify) =>
  (refusal: unknown): Observable<unknown> =>
    createOrderWithVerify(() => throwError(() => refusal), verify).pipe(
      catchError((end: unknown) =>
        isRecord(end) && typeof end.txnID === 'string' ? of(end.txnID) : throwError(() => end),
      ),
    );

/** What takes one order at a time. */
export const futuresOrderInWork = (symbol: string) => `futures/order/${symbol}`;

interface Answers {
  /** How the user confirms an order that the server holds: `useCreateOrderCheck` gives it. */
  verify: CreateOrderVerify;
  /** Asks about a limit far from the market: false stops the order. */
  confirmPrice: (request: FutureOrderRequest) => Observable<boolean>;
  tell?: (end: End<CreatedOrder>) => void;
}

export const createFutureOrder = (
  form: FutureUIOrderParams,
  { verify, confirmPrice, tell = tellEnd() }: Answers,
): Promise<End<CreatedOrder>> =>
  change({
    thing: futuresOrderInWork(form.symbol.symbol),
    what: 'create',
    choice: form,
    steps: async (chosen, { ask, send }) => {
      const { request, status, isTwap } = verifyFuturesOrder(chosen);
      if (status === 'LimitPriceExceed') await ask(confirmPrice(request));
      const post = isTwap ? postTwapOrderApi : postCustomOrder;
      const begin = now();
      const created = await send(
        (once, txnID) => post({ ...request, txn_id: txnID ?? '' }, once),
        (once) => findFuturesOrder(once, request.symbol),
        confirmHeldOrder(verify),
      );
      getTradeDependencyInstance().report('create_future_order_success', {
        symbol: request.symbol,
        orderType: chosen.orderType,
        investSide: chosen.investSide,
        leverage: chosen.leverage,
        duration: now() - begin,
      });
      return created;
    },
    tell,
  });
