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
import type { ChangeTools } from '@/change/change';
import { expectUnchanged, isSame } from '@/change/precondition';
import type { FollowUp } from '@/change/recovery/followUps';
import { sendAndCompareValue } from '@/change/recovery/sendAndCompareValue';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { createChangeDefiner } from '@/change/seen';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { userChange$ } from '@/network/user/userChange';
import { withTimeout } from '@/network/withTimeout';
import { orderGoneError } from '@/order/submit/orderGoneError';
import { isHistoryOrder, openQuantityOf } from './figures';
import { marketStepOf } from './marketStep';
import { OneClickAPI } from './OneClickAPI';
import { type OneClickPosition, oneClickSettingsOf } from './OneClickPosition';
import { refreshActiveOrders, updateActiveOrder } from './orderLists';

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
export const fetchOneClickPosition = (hm_order_id: string): Promise<OneClickPosition> =>
  firstValueFrom(OneClickAPI.getOrder({ hm_order_id }));

/**
 * Like `fetchOneClickPosition`, but also updates the displayed positions. For preconditions: after a rejection, the form then
 * opens again with the latest state.
 */
export const reloadOneClickPosition = (
  order: Pick<OneClickPosition, 'hm_order_id'>,
): Observable<OneClickPosition> =>
  OneClickAPI.getOrder(order).pipe(takeUntil(userChange$), tap(updateActiveOrder));

const reloadOpenPosition = (displayed: OneClickPosition): Observable<OneClickPosition> =>
  reloadOneClickPosition(displayed).pipe(
    map((latest) => {
      // An ended position needs no stop-loss. With this error, callers don't report one as missing.
      if (isHistoryOrder(latest)) throw orderGoneError();
      // Servers can omit exits.
      const { exits = displayed.exits, partExits = displayed.partExits } = latest;
      return { ...latest, exits, partExits };
    }),
  );

/** Defines a change of an open position by the values that it depends on: see `createChangeDefiner`. */
export const defineOneClickChange = createChangeDefiner({
  identityOf: (displayed: OneClickPosition) => ({
    hm_order_id: displayed.hm_order_id,
    /** Whether something was closed since. For searches after a lost response, which compare no other values. */
    isSmallerIn: (latest: OneClickPosition) =>
      openQuantityOf(latest).abs().lessThan(openQuantityOf(displayed).abs()),
  }),
  load: reloadOpenPosition,
});

interface Tolerance {
  /** Fills and stops change the size at any time. By default, it must be the displayed one. */
  isSizeAcceptable?: (latest: OneClickPosition) => boolean;
}

/**
 * Precondition of changes that don't name yet what they depend on: the settings of the position are still those of the opened
 * form. Use `defineOneClickChange` instead.
 */
export const expectOneClickUnchanged = (
  displayed: OneClickPosition,
  {
    // As texts, in which unknown sizes are the same.
    isSizeAcceptable = (latest) =>
      isSame(openQuantityOf(latest).toFixed(), openQuantityOf(displayed).toFixed()),
  }: Tolerance = {},
) =>
  expectUnchanged({
    displayed,
    load: () => reloadOpenPosition(displayed),
    isStillAcceptable: (latest) =>
      isSame(oneClickSettingsOf(latest), oneClickSettingsOf(displayed)) && isSizeAcceptable(latest),
  });

/** Milliseconds to wait for the current size before closing, and for the final amount after it. */
const waitLimit = 3000;

/**
 * Polls a closed position until its final amounts are booked, which takes some seconds. After the timeout, returns the last
 * response, or rejects if there was none.
 */
export const fetchSettledPosition = (hm_order_id: string): Promise<OneClickPosition> =>
  lastValueFrom(
    OneClickAPI.getOrder({ hm_order_id }).pipe(
      repeat({ delay: 500 }),
      takeWhile(({ is_settling }) => is_settling === true, true),
      takeUntil(timer(waitLimit)),
      // If a later request fails, the last response is used.
      catchError(() => EMPTY),
    ),
  );

/** Current size of a position. If the server doesn't respond, the displayed one: closing must not be delayed. */
export const fetchOpenQuantity = async (displayedOrder: OneClickPosition): Promise<SafeDecimal> => {
  const latestOrder = await withTimeout(fetchOneClickPosition(displayedOrder.hm_order_id), waitLimit).catch(
    () => displayedOrder,
  );
  return openQuantityOf(latestOrder).abs();
};

/**
 * For changes whose result the order shows, such as a complete close. Returns a search for `send`, which finds the order after a
 * lost response if `isDone` is true.
 */
export const findAppliedChange = (id: string, isDone: (order: OneClickPosition) => boolean) => () =>
  OneClickAPI.getOrder({ hm_order_id: id }).pipe(map((order) => (isDone(order) ? order : undefined)));

interface ComparedChange {
  /** Displayed order. */
  order: OneClickPosition;
  /** The quantity or margin that the change increases or reduces. */
  figureOf: (order: OneClickPosition) => SafeDecimal;
  request: (requestId: string) => Observable<unknown>;
  /** Steps that run after the request was accepted, also after a restart of the app. */
  followUp?: FollowUp;
}

/**
 * Sends a change that increases or reduces a value. After a lost response, an unchanged value proves that the request hasn't
 * arrived, but a changed one proves nothing. For other changes, use `findAppliedChange`.
 */
export const sendAndCompareQuantity = (
  tools: Pick<ChangeTools, 'send'>,
  { order, figureOf, request, followUp }: ComparedChange,
): Promise<unknown> => {
  const { hm_order_id } = order;
  return sendAndCompareValue(tools, {
    lockKey: oneClickLockKey(hm_order_id),
    read: () => OneClickAPI.getOrder({ hm_order_id }),
    // While an order is filled in steps, the value doesn't show whether the request was accepted. `NaN` leaves that unknown.
    figureOf: (latestOrder) =>
      marketStepOf(latestOrder) ? new SafeDecimal(Number.NaN) : figureOf(latestOrder),
    shown: figureOf(order),
    request,
    followUp,
  });
};

/** Maximum slippage of a market order, as a fraction of the price. Unlimited by default. */
export interface SlippageLimit {
  slippage?: string;
}
