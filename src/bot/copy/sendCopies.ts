import {
  catchError,
  concatMap,
  from,
  map,
  type Observable,
  of,
  switchMap,
  tap,
  throwError,
  timer,
  toArray,
} from 'rxjs';
import type { CreationResult } from '@/bot/create/createOrder';
import { findCreated } from '@/bot/create/findCreated';
import { CancelledSince, isUnknown, type SearchResult } from '@/change/change';
import { claimRecordIds, createSentRequestNow, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { toOptionalId, toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { report } from '@/network/report/analytics';
import { toText } from '@/network/values';
import type { CopyOrder } from './copyRequest';
import { executeOrder } from './orderActions';

// Copying a bot with several coins creates one bot per coin, each with its own request. Responses can be lost, so there are two
// searches:
//
// - `findLostCopy` searches for a single copy, right after its response was lost. If it finds nothing, the user only reads that a
//   coin may be missing. So the search can be strict, and also compares the invested amount.
// - `findCopies` searches for any of the copies, if none was confirmed. If it finds nothing, the user can send all of them again. So
//   it ignores the amount, which the records of some bots contain in another coin than the request.
//
// A `CancelledSince` stands for a copy that was started, but that the user has closed since. Its `reply` is the copy.

const copyOne = (order: CopyOrder, requestId: string, note?: string): Observable<CreationResult> =>
  executeOrder(order, requestId, note).pipe(
    map((data) => ({
      status: 'open',
      orderId: toOptionalId(data.hm_order_id),
      orderType: order.hm_order_type,
      orderData: data,
    })),
  );

/** Result of copying one or several coins. */
export interface CopyResult {
  /** The first copy that was started. */
  result: CreationResult;
  /** Total investment of all copies that were started. */
  amount: string;
  /** Number of copies without a confirmed start, including those with an unknown result. */
  failed: number;
  /** For some coins it is unknown whether the copy was started. */
  hasUnknownResults: boolean;
}

/** Searches for the copy of a request that has failed with `error`, which is thrown again if there is none. */
const findLostCopy = (error: unknown, sent: SentRequest, order: CopyOrder): Observable<CreationResult> =>
  // The record of a new bot can appear with a delay.
  timer(500).pipe(
    switchMap(() => findCreated(sent, { type: order.hm_order_type, body: order })),
    catchError(() => of(undefined)),
    switchMap((found) => {
      if (!found) return throwError(() => error);
      // A copy that the user has closed since was started, too.
      return of(found instanceof CancelledSince ? found.reply : found);
    }),
  );

/** The copy of the first coin is sent with `requestId` itself, the others append their number. */
const copyIdOf = (requestId: string, index: number) => (index ? `${requestId}-${index}` : requestId);

/**
 * Searches for the copies of `sendCopies` if it is unknown whether any was started. A single copy, of any coin, is enough: the
 * request then counts as successful, and isn't repeated.
 */
export const findCopies = (
  { id, since }: SentRequest,
  orders: readonly CopyOrder[],
): Observable<SearchResult<CreationResult>> =>
  from(orders).pipe(
    concatMap(({ hm_order_type: type, copy_hm_order_id, base }, i) =>
      findCreated({ id: copyIdOf(id, i), since }, { type, body: { copy_hm_order_id, base } }),
    ),
    toArray(),
    map((copies) => {
      const openCopy = copies.find((copy) => copy && !(copy instanceof CancelledSince));
      // If the user has closed all of them since, returns the first `CancelledSince`: the same copies can then be started again.
      return openCopy ?? copies.find(Boolean);
    }),
  );

/**
 * Copies one coin after another, and continues after a failure. The request ids are derived from `requestId`, so that repeating
 * the whole request after a lost response creates no duplicates.
 */
export const sendCopies = (
  orders: readonly CopyOrder[],
  requestId: string,
  note?: string,
): Observable<CopyResult> =>
  from(orders).pipe(
    concatMap((order, i) => {
      const { hm_order_type: type, copy_hm_order_id: hm_order_id, amount, base, signal_param } = order;
      report(`fw_sig_confirm_${type}`, { amount, coin: toOptionalText(base), signal: signal_param });
      const id = copyIdOf(requestId, i);
      const sent = createSentRequestNow(id);
      return copyOne(order, id, note).pipe(
        catchError((error: unknown) =>
          isUnknown(error) ? findLostCopy(error, sent, order) : throwError(() => error),
        ),
        // Assigns the new bot to this request, so that the search for another lost copy ignores it.
        tap((result) => claimRecordIds(id, result)),
        map((result) => ({ amount, result })),
        catchError((error: unknown) => {
          const reason = (typeof error === 'string' ? error : toText(error)).slice(0, 100);
          report('home_multiorder_failed_order', { investment: amount, hm_order_id, reason });
          return of({ amount, error });
        }),
      );
    }),
    toArray(),
    switchMap((outcomes) => {
      const createdCopies = outcomes.filter((outcome) => 'result' in outcome);
      const errors = outcomes.flatMap((outcome) => ('error' in outcome ? [outcome.error] : []));
      const [first] = createdCopies;
      // After an unknown result, the user can repeat the whole request with the same ids.
      if (!first) return throwError(() => errors.find(isUnknown) ?? errors[0]);
      const amount = createdCopies.reduce((sum, copy) => sum.plus(copy.amount), new SafeDecimal(0)).toFixed();
      return of({
        result: first.result,
        amount,
        failed: errors.length,
        hasUnknownResults: errors.some(isUnknown),
      });
    }),
  );
