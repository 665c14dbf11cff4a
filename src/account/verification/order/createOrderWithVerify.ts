import { catchError, defer, type Observable, of, switchMap, throwError } from 'rxjs';
import { otherMethodError } from '@/account/verification/otherMethodError';
import { toNumberOrNaN, toRecordOrEmpty } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import type { OrderSummary } from './OrderSummary';

/** Error code of orders that require verification. */
const verificationRequired = 40300993;

/** Verifies an order, and emits the id of the verification, which the repeated order contains as `txnID`. */
export type CreateOrderVerify = (summary: OrderSummary, withoutPasskey?: boolean) => Observable<string>;

const summaryOf = (data: unknown): OrderSummary => {
  const order = toRecordOrEmpty(data);
  return {
    side: order.side,
    symbol: order.symbol,
    verify_id: order.verify_id,
    strategy_id: order.strategy_id,
    position_side: order.position_side,
    spending: order.spending,
    // The server can omit this flag, which is `true` in all orders of the app.
    confirmed_sensitive: order.confirmed_sensitive ?? true,
    type: order.type,
    amount: order.amount,
    price: order.price,
    client_order_id: order.client_order_id,
  };
};

/**
 * Sends an order. If the server requires verification, runs it and fails with `{ txnID }`: the caller sends the order again with
 * this id. Orders are never repeated automatically.
 */
export const createOrderWithVerify = <Result>(
  order: () => Observable<Result>,
  verify: CreateOrderVerify,
): Observable<Result> =>
  defer(order).pipe(
    catchError((error: unknown) => {
      const { code, data } = toRecordOrEmpty(error);
      if (toNumberOrNaN(code) !== verificationRequired) return throwError(() => error);
      const summary = summaryOf(data);
      return verify(summary).pipe(
        catchError((failure: unknown) =>
          // The user prefers codes: `true` starts again without a passkey.
          failure === otherMethodError ? verify(summary, true) : throwError(() => failure),
        ),
        switchMap((txnID) => throwError(() => ({ txnID }))),
      );
    }),
  );

/** For an order that was sent already: verifies it if the server's `rejection` requires that, and emits the `txnID`. */
export const confirmHeldOrder =
  (verify: CreateOrderVerify) =>
  (rejection: unknown): Observable<string> =>
    createOrderWithVerify(() => throwError(() => rejection), verify).pipe(
      catchError((outcome: unknown) =>
        isRecord(outcome) && typeof outcome.txnID === 'string'
          ? of(outcome.txnID)
          : throwError(() => outcome),
      ),
    );
