import {
  catchError,
  defaultIfEmpty,
  exhaustMap,
  filter,
  firstValueFrom,
  map,
  type Observable,
  of,
  takeUntil,
  timer,
} from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { Tools } from '@/change/change';
import { isStillPromised } from '@/change/priceMoves';
import { CommitRedeemStatus, DCMV2, type RedeemReply } from '@/earn/dual/DCMV2';
import type { DualOrderRecord, DualRedemption } from '@/earn/dual/terms';
import { second } from '@/network/clock/spans';
import { agreeToLess } from './agreeToLess';
import { getRedeemInfo } from './redeemInfo';

/** What ended early has paid, or will: it isn't always seen at once. */
export interface Redeemed {
  isSeen: boolean;
}

interface Way {
  send: (request: { redeem_amount: string }, once: string) => Observable<RedeemReply>;
  isRedeemed: () => Observable<boolean>;
  /** What of a payment is the user's own, where somebody else gets a part of it. */
  own?: { shown: string; of: (paid: DualRedemption) => string };
}

/** Looks whether an investment has ended. A look that fails ends the wait: the user knows as much as before. */
const isSeenSoon = (isRedeemed: Way['isRedeemed']): Promise<boolean> =>
  firstValueFrom(
    timer(second, second).pipe(
      exhaustMap(isRedeemed),
      filter(Boolean),
      takeUntil(timer(5 * second)),
      catchError(() => of(false)),
      defaultIfEmpty(false),
    ),
  );

/**
 * Ends an investment before its time. Each request names what that pays, and the service refuses to pay less. The next one then
 * names the newest figure; its user is asked first, unless that is still about what they have seen.
 */
export const redeemSteps = async (
  order: DualOrderRecord,
  shown: string,
  { send, isRedeemed, own }: Way,
  tools: Tools,
): Promise<Redeemed> => {
  const leaveFor = (redeem_amount: string) =>
    tools.send(
      (once) => send({ redeem_amount }, once),
      () =>
        isRedeemed().pipe(
          map((is): RedeemReply | undefined => (is ? { status: CommitRedeemStatus.SUCCESS } : undefined)),
        ),
    );
  const infoOf = (redemption: DualRedemption) => getRedeemInfo(order, redemption);
  const isTold = (redemption: DualRedemption | undefined): redemption is DualRedemption =>
    redemption !== undefined && !Number.isNaN(Number(infoOf(redemption).finalSettlement));

  /** What comes to the user, as they have agreed to it last. */
  let agreed = own?.shown ?? shown;
  let named = shown;
  let reply = await leaveFor(named);
  while (reply.status === CommitRedeemStatus.PROFIT_DECLINE) {
    const told = reply.currentRefundInfo;
    const latest = isTold(told) ? told : await firstValueFrom(DCMV2.redemption(order.client_dual_id));
    const paid = infoOf(latest);
    const toUser = own ? own.of(latest) : paid.finalSettlement;
    // Nobody agrees to less without knowing how much.
    if (!isTold(latest) || Number.isNaN(Number(toUser))) throw { message: $st('dual_redeem_too_late') };
    // A service that refuses its own figure would do so for ever.
    if (Number(paid.finalSettlement) === Number(named)) throw { message: $st('dual_redeem_too_late') };
    if (!isStillPromised(toUser, agreed)) {
      await tools.ask(agreeToLess({ ...paid, finalSettlement: toUser }, agreed));
      agreed = toUser;
    }
    named = paid.finalSettlement;
    reply = await leaveFor(named);
  }
  return { isSeen: await isSeenSoon(isRedeemed) };
};
