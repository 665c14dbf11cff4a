import { catchError, EMPTY, map, throwError, throwIfEmpty } from 'rxjs';
import { readFailure } from '@/account/errors/accountFailure';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { regionRejected, showServiceUnavailableSheet } from '@/account/regions/showServiceUnavailableSheet';
import { CreateOrderSession } from '@/account/verification/transactions/withdrawSessions';
import { verifyWithoutSwitching } from '@/account/verification/verifyWithoutSwitching';
import { $st } from '@/base/texts/translate';
import type { CreateOrderVerify } from './verifyHeldOrder';

/**
 * Verifies an order that the server rejected without verification. Returns the transaction id to send it again with. Fails with
 * `otherMethodError` if the user prefers codes: the caller then calls it again with `withoutPasskey`.
 */
export const verifyOrder: CreateOrderVerify = (summary, withoutPasskey) =>
  verifyWithoutSwitching(
    CreateOrderSession,
    (session, { deviceInfo }) => session.start(summary, deviceInfo),
    { withoutPasskey },
  ).pipe(
    map(({ txn_id }) => txn_id),
    throwIfEmpty(() => ({ message: $st('order_verify_cancelled') })),
    catchError((error: unknown) => {
      const { code } = readFailure(error);
      // Only errors of the app have no code. They stay the same object, as callers compare it with `otherMethodError`.
      if (Number.isNaN(code)) return throwError(() => error);
      if (code !== regionRejected) return throwError(() => ({ code, message: parseErrorTips($st, error) }));
      // The sheet already explains the error.
      showServiceUnavailableSheet();
      return EMPTY;
    }),
  );
