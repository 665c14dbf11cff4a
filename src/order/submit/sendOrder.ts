import {
  catchError,
  EMPTY,
  exhaustMap,
  first,
  type Observable,
  switchMap,
  take,
  takeUntil,
  tap,
  timer,
} from 'rxjs';
import { confirmHeldOrder, type CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { $st } from '@/base/texts/translate';
import { CancelledSince, type Found, isUnknown, type Tools } from '@/change/change';
import { sentNow, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { isRequestUnresolved, resolvePendingRequest } from '@/change/recovery/pendingRequests';
import type { Kind } from '@/change/recovery/provenBy';
import { getSessionNumber, userChange$ } from '@/network/user/userChange';

/** What proves that users have confirmed an order which the server held, by what takes one order at a time. */
const proofs = new Map<string, string>();
userChange$.subscribe(() => proofs.clear());

/** The user has confirmed an order that the server held. They submit it again. */
export const orderVerified = 'ORDER_VERIFIED';

export interface OrderToSend<Reply> {
  /** What takes one order at a time, and keeps its proof for the user's next one. */
  lockKey: string;
  request: (once: string, txnID?: string) => Observable<Reply>;
  /** What became of a request whose answer was lost. */
  look: (sent: SentRequest) => Observable<Found<Reply>>;
  /** Where something else proves it than the rest of its change. */
  kind?: Kind;
  /** How the user confirms an order that the server holds: `useCreateOrderCheck` gives it. */
  verify?: CreateOrderVerify;
  /** For an order that takes the place of one which has gone: it can't be submitted again, so the user is asked here. */
  askAgain?: () => Observable<boolean>;
  /**
   * The answer was lost, and the order is only seen after the change has ended: it stands without what was to guard it. The next
   * try of the same can find it, too: nothing may guard it twice.
   */
  onSeenLate?: (reply: Reply) => void;
  /**
   * The same, once no second try is under way that could still find it. Tells its user, who means the next one anew. Where
   * it `isFollowed` by another change of the same thing, what is seen may be the work of that.
   */
  onSettled?: (reply: Reply, about: Pick<SentRequest, 'isFollowed'>) => void;
}

/** How often, in milliseconds, and how many times an order whose answer was lost is looked for. */
const lateLooks = { each: 5000, most: 120 };

const watchForLate = <Reply>(
  id: string,
  {
    look,
    onSeenLate,
    onSettled,
  }: Pick<OrderToSend<Reply>, 'onSeenLate' | 'onSettled'> & {
    look: () => Observable<Found<Reply>>;
  },
) => {
  let isSeen = false;
  /** Gives whether nothing is left to be done. */
  const meet = async (found: Found<Reply>): Promise<boolean> => {
    if (found === undefined) return false;
    if (found instanceof CancelledSince || !isRequestUnresolved(id)) return true;
    if (!isSeen) onSeenLate?.(found);
    isSeen = true;
    if (!onSettled) return true;
    const settled = await resolvePendingRequest(id);
    if (!settled) return false;
    onSettled(found, settled);
    return true;
  };
  timer(lateLooks.each, lateLooks.each)
    .pipe(
      take(lateLooks.most),
      exhaustMap(() =>
        look().pipe(
          catchError(() => EMPTY),
          switchMap(meet),
        ),
      ),
      first((isDone) => isDone, true),
      takeUntil(userChange$),
    )
    .subscribe();
};

/**
 * A step of a change that places an order. One that the server holds is never sent again by itself, for nobody knows how long
 * its user takes to confirm it, and where prices are by then: they submit it again, with all checks, and the proof goes along.
 */
export const sendOrder = async <Reply>(
  { ask, send }: Tools,
  { lockKey, request, look, kind, verify, askAgain, onSeenLate, onSettled }: OrderToSend<Reply>,
): Promise<Reply> => {
  const turn = getSessionNumber();
  /** Whether the last answer was lost, and what is to be looked for then. */
  let isLost = false;
  let lost: SentRequest | undefined;
  // A proof that has run out would stop all orders that follow.
  const forget = () => proofs.delete(lockKey);
  const sendNow = (once: string) => {
    lost = sentNow(once);
    return request(once, proofs.get(lockKey)).pipe(
      tap({
        next: forget,
        error: (error: unknown) => {
          isLost = isUnknown(error);
          if (!isLost) forget();
        },
      }),
    );
  };
  /** One that was found, and had ended without a trade. */
  let calledOff: CancelledSince<Reply> | undefined;
  const lookFor = (sent: SentRequest) => {
    lost = sent;
    return look(sent).pipe(
      tap((found) => {
        calledOff = found instanceof CancelledSince ? found : undefined;
      }),
    );
  };
  for (;;) {
    try {
      const reply = await send(sendNow, lookFor, { kind, createsRecord: true });
      if (!calledOff || reply !== calledOff.reply) return reply;
    } catch (error) {
      const sent = lost;
      if (isLost && sent && (onSeenLate || onSettled) && turn === getSessionNumber())
        watchForLate(sent.id, { look: () => look(sent), onSeenLate, onSettled });
      if (isLost || !verify) throw error;
      proofs.set(lockKey, await ask(confirmHeldOrder(verify)(error)));
      if (!askAgain) throw { code: orderVerified, message: $st('create_order_verify_success') };
      await ask(askAgain());
      continue;
    }
    throw { code: 'ORDER_UNTRADED', message: $st('order_untraded') };
  }
};
