import { catchError, EMPTY, exhaustMap, filter, type Observable, take, takeUntil, tap, timer } from 'rxjs';
import { confirmHeldOrder, type CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { $st } from '@/base/texts/translate';
import { CalledOff, type Found, isUnknown, type Tools } from '@/change/change';
import { settleTry } from '@/change/changeIds';
import type { Sent } from '@/change/findSent';
import { getUserTurn, userChange$ } from '@/network/user/userChange';

/** What proves that users have confirmed an order which the server held, by what takes one order at a time. */
const proofs = new Map<string, string>();
userChange$.subscribe(() => proofs.clear());

/** The user has confirmed an order that the server held. They submit it again. */
export const orderVerified = 'ORDER_VERIFIED';

export interface OrderToSend<Reply> {
  /** What takes one order at a time, and keeps its proof for the user's next one. */
  thing: string;
  request: (once: string, txnID?: string) => Observable<Reply>;
  /** What became of a request whose answer was lost. */
  look: (sent: Sent) => Observable<Found<Reply>>;
  /** How the user confirms an order that the server holds: `useCreateOrderCheck` gives it. */
  verify?: CreateOrderVerify;
  /** For an order that takes the place of one which has gone: it can't be submitted again, so the user is asked here. */
  askAgain?: () => Observable<boolean>;
  /** The answer was lost, and the order is only seen after the change has ended: it stands without what was to guard it. */
  onSeenLate?: (reply: Reply) => void;
}

/** How often, in milliseconds, and how many times an order whose answer was lost is looked for. */
const lateLooks = { each: 5000, most: 120 };

const watchForLate = <Reply>(look: () => Observable<Found<Reply>>, onSeen: (reply: Reply) => void) =>
  timer(lateLooks.each, lateLooks.each)
    .pipe(
      take(lateLooks.most),
      exhaustMap(() => look().pipe(catchError(() => EMPTY))),
      filter((reply) => reply !== undefined),
      take(1),
      takeUntil(userChange$),
    )
    .subscribe((reply) => {
      if (!(reply instanceof CalledOff)) onSeen(reply);
    });

/**
 * A step of a change that places an order. One that the server holds is never sent again by itself, for nobody knows how long
 * its user takes to confirm it, and where prices are by then: they submit it again, with all checks, and the proof goes along.
 */
export const sendOrder = async <Reply>(
  { ask, send }: Tools,
  { thing, request, look, verify, askAgain, onSeenLate }: OrderToSend<Reply>,
): Promise<Reply> => {
  const turn = getUserTurn();
  /** Whether the last answer was lost, and what was looked for then. */
  let isLost = false;
  let lost: Sent | undefined;
  // A proof that has run out would stop all orders that follow.
  const forget = () => proofs.delete(thing);
  const sendNow = (once: string) =>
    request(once, proofs.get(thing)).pipe(
      tap({
        next: forget,
        error: (error: unknown) => {
          isLost = isUnknown(error);
          if (!isLost) forget();
        },
      }),
    );
  /** One that was found, and had ended without a trade. */
  let calledOff: CalledOff<Reply> | undefined;
  const lookFor = (sent: Sent) => {
    lost = sent;
    return look(sent).pipe(
      tap((found) => {
        calledOff = found instanceof CalledOff ? found : undefined;
      }),
    );
  };
  for (;;) {
    try {
      const reply = await send(sendNow, lookFor);
      if (!calledOff || reply !== calledOff.reply) return reply;
    } catch (error) {
      const sent = lost;
      if (isLost && sent && onSeenLate && turn === getUserTurn())
        watchForLate(
          () => look(sent),
          (seen) => {
            void settleTry(sent.id);
            onSeenLate(seen);
          },
        );
      if (isLost || !verify) throw error;
      proofs.set(thing, await ask(confirmHeldOrder(verify)(error)));
      if (!askAgain) throw { code: orderVerified, message: $st('create_order_verify_success') };
      await ask(askAgain());
      continue;
    }
    throw { code: 'ORDER_UNTRADED', message: $st('order_untraded') };
  }
};
