import { catchError, defer, type Observable, throwError } from 'rxjs';
import { otherMethodError } from '@/account/verification/otherMethodError';
import { toNumberOrNaN, toRecordOrEmpty } from '@/network/answer/fields';
import type { OrderSummary } from './OrderSummary';

/** Error code of held orders: the server rejects them until the user has verified them. */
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
 * Called after the server has rejected an order. If it holds the order, the user verifies it, and this emits the `txnID`, with which the
 * order can be sent again. Fails with all other rejections.
 */
export const verifyHeldOrder = (rejection: unknown, verify: CreateOrderVerify): Observable<string> =>
  defer(() => {
    const { code, data } = toRecordOrEmpty(rejection);
    if (toNumberOrNaN(code) !== verificationRequired) return throwError(() => rejection);
    const summary = summaryOf(data);
    return verify(summary).pipe(
      catchError((failure: unknown) =>
        // The user prefers codes: `true` starts again without a passkey.
        failure === otherMethodError ? verify(summary, true) : throwError(() => failure),
      ),
    );
  });
