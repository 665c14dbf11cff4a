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
  timer,
} from 'rxjs';
import type { Tools } from '@/change/change';
import { sendAndCompareValue } from '@/change/recovery/sendAndCompareValue';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { withTimeout } from '@/network/withTimeout';
import { heldBy } from './figures';
import { stepOf } from './marketStep';
import { OneClickAPI } from './OneClickAPI';
import type { OneClickPosition } from './OneClickPosition';
import { refreshActiveOrders } from './orderLists';

/** Reads the positions anew, however a change of one has ended. */
export const followed =
  <Reply>(tell: (end: ChangeOutcome<Reply>) => void) =>
  (end: ChangeOutcome<Reply>) => {
    refreshActiveOrders();
    tell(end);
  };

/** What takes one change of a one-click position at a time. */
export const oneClickLockKey = (id: string) => `oneClick/position/${id}`;

/** The order as the server has it now. */
export const readOneClick = (hm_order_id: string): Promise<OneClickPosition> =>
  firstValueFrom(OneClickAPI.getOrder({ hm_order_id }));

/** Milliseconds that a yes waits for the newest size, and a message for the sum that is booked. */
const waitLimit = 3000;

/** The same once its end is booked, which takes some seconds; as it is by then where that takes longer. */
export const readBooked = (hm_order_id: string): Promise<OneClickPosition> =>
  lastValueFrom(
    OneClickAPI.getOrder({ hm_order_id }).pipe(
      repeat({ delay: 500 }),
      takeWhile(({ is_settling }) => is_settling === true, true),
      takeUntil(timer(waitLimit)),
      // What was read before a request failed still holds.
      catchError(() => EMPTY),
    ),
  );

/** How much a position holds by now; as it was shown where the server doesn't answer: who gets out never waits for long. */
export const heldNow = async (shown: OneClickPosition): Promise<SafeDecimal> => {
  const now = await withTimeout(readOneClick(shown.hm_order_id), waitLimit).catch(() => shown);
  return heldBy(now).abs();
};

/** The order, once something is true of it: for when an answer was lost. */
export const findOnce = (id: string, isDone: (order: OneClickPosition) => boolean) => () =>
  OneClickAPI.getOrder({ hm_order_id: id }).pipe(map((order) => (isDone(order) ? order : undefined)));

interface Compared {
  /** As it is shown. */
  order: OneClickPosition;
  /** What the change makes another one. */
  figureOf: (order: OneClickPosition) => SafeDecimal;
  request: (once: string) => Observable<unknown>;
}

/** A step of a change that leaves no record of its own: see `sendAndCompareValue`. */
export const sendCompared = (
  tools: Pick<Tools, 'send'>,
  { order, figureOf, request }: Compared,
): Promise<unknown> => {
  const { hm_order_id } = order;
  return sendAndCompareValue(tools, {
    lockKey: oneClickLockKey(hm_order_id),
    read: () => OneClickAPI.getOrder({ hm_order_id }),
    // What trades step by step was taken before the figure shows it.
    figureOf: (now) => (stepOf(now) ? new SafeDecimal(Number.NaN) : figureOf(now)),
    shown: figureOf(order),
    request,
  });
};

/** How far from the price a step at the market may trade, as a part of that; any price will do without it. */
export interface Market {
  slippage?: string;
}
