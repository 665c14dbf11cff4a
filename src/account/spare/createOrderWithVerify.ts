// Spare: part of this area's interface, but no page uses it at present.

import { catchError, defer, type Observable, switchMap, throwError } from 'rxjs';
import { type CreateOrderVerify, verifyHeldOrder } from '@/account/verification/order/verifyHeldOrder';

/**
 * Sends an order. If the server holds it, the user verifies it. This then fails with `{ txnID }`, as there is no order yet: the caller
 * sends it again with this id.
 */
export const createOrderWithVerify = <Result>(
  order: () => Observable<Result>,
  verify: CreateOrderVerify,
): Observable<Result> =>
  defer(order).pipe(
    catchError((rejection: unknown) =>
      verifyHeldOrder(rejection, verify).pipe(switchMap((txnID) => throwError(() => ({ txnID })))),
    ),
  );
