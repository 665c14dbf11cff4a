import {
  catchError,
  EMPTY,
  firstValueFrom,
  lastValueFrom,
  map,
  type Observable,
  repeat,
  takeUntil,
  takeWhile,
  tap,
  timer,
} from 'rxjs';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { userChange$ } from '@/network/user/userChange';
import { OneClickAPI } from './OneClickAPI';
import type { OneClickOrder } from './OneClickOrder';
import { refreshActiveOrders, updateActiveOrder } from './orderLists';

// What all changes of one-click positions share. These are futures positions with their own margin, and the server manages each as
// one order, from its opening to its end. For changes of open positions, see also `defineOneClickChange`.

/** Wraps the `onOutcome` callback of a change, to refetch the positions first, whatever the outcome. */
export const withPositionRefresh =
  <Reply>(onOutcome: (outcome: ChangeOutcome<Reply>) => void) =>
  (outcome: ChangeOutcome<Reply>) => {
    refreshActiveOrders();
    onOutcome(outcome);
  };

/** Lock for changes of a one-click position. */
export const oneClickLockKey = (id: string) => `oneClick/position/${id}`;

/** Fetches the latest state of a position, which its service calls an order. */
export const fetchOneClickOrder = (hm_order_id: string): Promise<OneClickOrder> =>
  firstValueFrom(OneClickAPI.getOrder({ hm_order_id }));

/**
 * Like `fetchOneClickOrder`, but also updates the displayed positions. For preconditions: after a rejection, the form then
 * opens again with the latest state.
 */
export const reloadOneClickOrder = (order: Pick<OneClickOrder, 'hm_order_id'>): Observable<OneClickOrder> =>
  OneClickAPI.getOrder(order).pipe(takeUntil(userChange$), tap(updateActiveOrder));

/** Milliseconds to wait for the final amounts. */
const settlementTimeout = 3000;

/**
 * Polls a closed position until its final amounts are booked, which takes some seconds. After the timeout, returns the last
 * response, or rejects if there was none.
 */
export const fetchSettledOrder = (hm_order_id: string): Promise<OneClickOrder> =>
  lastValueFrom(
    OneClickAPI.getOrder({ hm_order_id }).pipe(
      repeat({ delay: 500 }),
      takeWhile(({ is_settling }) => is_settling === true, true),
      takeUntil(timer(settlementTimeout)),
      // If a later request fails, the last response is used.
      catchError(() => EMPTY),
    ),
  );

/**
 * For changes whose result the order shows, such as a complete close. Returns a search for `send`, which finds the order after a
 * lost response if `isDone` is true.
 */
export const findAppliedChange = (id: string, isDone: (order: OneClickOrder) => boolean) => () =>
  OneClickAPI.getOrder({ hm_order_id: id }).pipe(map((order) => (isDone(order) ? order : undefined)));

/** Maximum slippage of a market order, as a fraction of the price. Unlimited by default. */
export interface SlippageLimit {
  slippage?: string;
}
