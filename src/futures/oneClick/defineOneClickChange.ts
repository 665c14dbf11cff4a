import { firstValueFrom, from, map, type Observable } from 'rxjs';
import type { ChangeTools } from '@/change/change';
import { createChangeDefiner } from '@/change/createChangeDefiner';
import type { FollowUp } from '@/change/recovery/followUps';
import { sendAndCompareValue } from '@/change/recovery/sendAndCompareValue';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { withTimeout } from '@/network/withTimeout';
import { orderGoneError } from '@/order/submit/orderGoneError';
import { currentValueText } from './currentValueText';
import { isHistoryOrder, openQuantityOf } from './figures';
import { marketStepOf } from './marketStep';
import { OneClickAPI } from './OneClickAPI';
import { oneClickLockKey, reloadOneClickOrder } from './oneClickChanges';
import type { OneClickOrder } from './OneClickOrder';

interface ComparedChange {
  /** Returns the quantity or margin that the change increases or reduces. */
  valueOf: (order: OneClickOrder) => SafeDecimal;
  request: (requestId: string) => Observable<unknown>;
  /** Steps that run after the request was accepted, also after a restart of the app. */
  followUp?: FollowUp;
}

/** What each change gets of the displayed position, as the first argument of its `run`. */
const recordForRun = (displayed: OneClickOrder) => ({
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
      displayedValue: valueOf(displayed),
      request,
      followUp,
    }),
});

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

/**
 * Returns a function that changes an open position. For example:
 *
 *     const setStopLoss = defineOneClickChange({
 *       // If another device has changed one of these values since the user saw it, nothing is sent, and the user reads which one.
 *       ifUnchanged: (order) => ({ stopLoss: stopLossOf(order) }),
 *       // Sends the change. `seen` contains the values above, as the user has seen them.
 *       run: ({ hm_order_id, seen, precondition }, price: string) => change({ precondition, … }),
 *     });
 *     setStopLoss(displayedOrder, '70000');
 */
export const defineOneClickChange = createChangeDefiner({
  recordForRun,
  load: reloadOpenPosition,
  currentText: currentValueText,
});

/** Milliseconds to wait for the current size before closing. */
const reloadTimeout = 3000;

/** Like `defineOneClickChange`. If the server doesn't respond, nothing counts as changed: closing must not be delayed. */
export const defineOneClickClosing = createChangeDefiner({
  recordForRun,
  load: (displayed: OneClickOrder) =>
    from(withTimeout(firstValueFrom(reloadOneClickOrder(displayed)), reloadTimeout).catch(() => displayed)),
  currentText: currentValueText,
});
