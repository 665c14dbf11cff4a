import {
  catchError,
  EMPTY,
  firstValueFrom,
  from,
  lastValueFrom,
  map,
  type Observable,
  repeat,
  takeUntil,
  takeWhile,
  tap,
  timer,
} from 'rxjs';
import type { ChangeTools } from '@/change/change';
import { createChangeDefiner } from '@/change/createChangeDefiner';
import type { FollowUp } from '@/change/recovery/followUps';
import { sendAndCompareValue } from '@/change/recovery/sendAndCompareValue';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { userChange$ } from '@/network/user/userChange';
import { withTimeout } from '@/network/withTimeout';
import { orderGoneError } from '@/order/submit/orderGoneError';
import { currentValueText } from './currentValueText';
import { isHistoryOrder, openQuantityOf, totalInvestedIn } from './figures';
import { marketStepOf } from './marketStep';
import { OneClickAPI } from './OneClickAPI';
import type { OneClickOrder } from './OneClickOrder';
import { refreshActiveOrders, updateActiveOrder } from './orderLists';

// What all changes of one-click positions share. These are futures positions with their own margin, and the server manages each as
// one order, from its opening to its end. `defineOneClickChange` below is the basis of most changes.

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

const reloadOpenPosition = (displayed: OneClickOrder): Observable<OneClickOrder> =>
  reloadOneClickOrder(displayed).pipe(
    map((latest) => {
      // An ended position needs no stop-loss. With this error, callers don't report one as missing.
      if (isHistoryOrder(latest)) throw orderGoneError();
      // Servers can omit exits.
      const { exits = displayed.exits, partExits = displayed.partExits } = latest;
      return { ...latest, exits, partExits };
    }),
  );

interface ComparedChange {
  /** Returns the quantity or margin that the change increases or reduces. */
  valueOf: (order: OneClickOrder) => SafeDecimal;
  request: (requestId: string) => Observable<unknown>;
  /** Steps that run after the request was accepted, also after a restart of the app. */
  followUp?: FollowUp;
}

/** Describes one-click positions to `createChangeDefiner`. */
const recordType = {
  /**
   * What the `run` function of a change gets of the displayed position: values that never change, and functions for the change.
   */
  identityOf: (displayed: OneClickOrder) => ({
    hm_order_id: displayed.hm_order_id,
    base: displayed.base,
    quote: displayed.quote,
    side: displayed.side,
    /** Whether a part of the position was closed since it was displayed, for example by a stop-loss. */
    isSmallerIn: (latest: OneClickOrder) =>
      openQuantityOf(latest).abs().lessThan(openQuantityOf(displayed).abs()),
    /**
     * Sends a change that increases or reduces a value. After a lost response, an unchanged value proves that the request hasn't
     * arrived, but a changed one proves nothing. For other changes, use `findAppliedChange`.
     */
    sendAndCompare: (
      tools: Pick<ChangeTools, 'send'>,
      { valueOf, request, followUp }: ComparedChange,
    ): Promise<unknown> =>
      sendAndCompareValue(tools, {
        lockKey: oneClickLockKey(displayed.hm_order_id),
        read: () => OneClickAPI.getOrder(displayed),
        // While an order is filled in steps, the value doesn't show whether the request was accepted. `NaN` leaves that unknown.
        figureOf: (latest) => (marketStepOf(latest) ? new SafeDecimal(Number.NaN) : valueOf(latest)),
        shown: valueOf(displayed),
        request,
        followUp,
      }),
  }),
  currentText: currentValueText,
};

/**
 * Defines a change of an open position. `ifUnchanged` returns the values that the change depends on: if another device has changed
 * one of them since the user saw it, nothing is sent. `run` sends the change.
 */
export const defineOneClickChange = createChangeDefiner({ ...recordType, load: reloadOpenPosition });

/**
 * Precondition of a reversal, which closes a position and invests the payout in the opposite one: size and margin are still those
 * that the user saw. Sends nothing itself: `reverseOneClick` does.
 */
export const expectSamePayout = defineOneClickChange({
  ifUnchanged: (order) => ({
    size: openQuantityOf(order).toFixed(),
    margin: totalInvestedIn(order).toFixed(),
  }),
  run: ({ precondition }) => precondition,
});

/** Milliseconds to wait for the current size before closing, and for the final amount after it. */
const waitLimit = 3000;

/** Like `defineOneClickChange`. If the server doesn't respond, nothing counts as changed: closing must not be delayed. */
export const defineOneClickClosing = createChangeDefiner({
  ...recordType,
  load: (displayed) =>
    from(withTimeout(firstValueFrom(reloadOneClickOrder(displayed)), waitLimit).catch(() => displayed)),
});

/**
 * Polls a closed position until its final amounts are booked, which takes some seconds. After the timeout, returns the last
 * response, or rejects if there was none.
 */
export const fetchSettledOrder = (hm_order_id: string): Promise<OneClickOrder> =>
  lastValueFrom(
    OneClickAPI.getOrder({ hm_order_id }).pipe(
      repeat({ delay: 500 }),
      takeWhile(({ is_settling }) => is_settling === true, true),
      takeUntil(timer(waitLimit)),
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
