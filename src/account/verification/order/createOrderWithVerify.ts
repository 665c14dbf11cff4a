import { catchError, defer, type Observable, of, switchMap, throwError } from 'rxjs';
import { withoutPasskeyError } from '@/account/verification/withoutPasskeyError';
import { dataOf, toNumberOrNaN } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import type { OrderSummary } from './OrderSummary';

/** The server holds an order until the user has confirmed it. */
const verificationRequired = 40300993;

export type CreateOrderVerify = (summary: OrderSummary, withoutPasskey?: boolean) => Observable<string>;

const summaryOf = (data: unknown): OrderSummary => {
  const order = dataOf(data);
  return {
    side: order.side,
    symbol: order.symbol,
    verify_id: order.verify_id,
    strategy_id: order.strategy_id,
    position_side: order.position_side,
    spending: order.spending,
    confirmed_sensitive: order.confirmed_sensitive ?? true,
    type: order.type,
    amount: order.amount,
    price: order.price,
    client_order_id: order.client_order_id,
  };
};

/**
 * Sends an order. One that the server holds is confirmed by the user, and the stream fails with `{ txnID }`: the caller
 * keeps that id for the user's next try. The order is never sent again by itself.
 */
export const createOrderWithVerify = <Reply>(
  order: () => Observable<Reply>,
  verify: CreateOrderVerify,
): Observable<Reply> =>
  defer(order).pipe(
    catchError((error: unknown) => {
      const { code, data } = dataOf(error);
      if (toNumberOrNaN(code) !== verificationRequired) return throwError(() => error);
      const summary = summaryOf(data);
      return verify(summary).pipe(
        catchError((failure: unknown) =>
          failure === withoutPasskeyError ? verify(summary, true) : throwError(() => failure),
        ),
        switchMap((txnID) => throwError(() => ({ txnID }))),
      );
    }),
  );

/** Has the user confirm an order that the server holds, and gives the id that proves it. Any other refusal stays one. */
export const confirmHeldOrder =
  (verify: CreateOrderVerify) =>
  (refusal: unknown): Observable<string> =>
    createOrderWithVerify(() => throwError(() => refusal), verify).pipe(
      catchError((end: unknown) =>
        isRecord(end) && typeof end.txnID === 'string' ? of(end.txnID) : throwError(() => end),
      ),
    );
