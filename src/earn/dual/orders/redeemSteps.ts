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
import type { ChangeTools } from '@/change/change';
import type { Check } from '@/change/checks';
import { isPromisedAmountStillAcceptable } from '@/change/priceMoves';
import { CommitRedeemStatus, DCMV2, type RedeemReply } from '@/earn/dual/DCMV2';
import type { DualOrderRecord, DualRedemption } from '@/earn/dual/terms';
import { second } from '@/network/clock/spans';
import { confirmLowerPayout } from './confirmLowerPayout';
import { getRedeemInfo } from './redeemInfo';
import { outcomeOf } from './settlementPayouts';

export interface Redeemed {
  /** Whether the payout has arrived. */
  isPayoutReceived: boolean;
}

interface RedemptionTarget {
  send: (request: { redeem_amount: string }, requestId: string) => Observable<RedeemReply>;
  /** Emits the investment once it is redeemed, and undefined before. Also used to find the result after a lost response. */
  loadRedeemed: () => Observable<DualOrderRecord | undefined>;
  /** Runs before each request. */
  check?: Check;
  /**
   * Set if a leader gets a share of the payout. `confirmedPayout`: the user's part, as confirmed before the first request. `of`
   * calculates that part for a later payout.
   */
  userPayout?: { confirmedPayout: string; of: (paid: DualRedemption) => string };
}

/** Polls for up to five seconds whether an investment is redeemed. Resolves with false on errors: the payout can still follow. */
const waitForRedemption = (loadRedeemed: RedemptionTarget['loadRedeemed']): Promise<boolean> =>
  firstValueFrom(
    timer(second, second).pipe(
      exhaustMap(loadRedeemed),
      map(Boolean),
      filter(Boolean),
      takeUntil(timer(5 * second)),
      catchError(() => of(false)),
      defaultIfEmpty(false),
    ),
  );

/**
 * Whether an investment was redeemed for less than a request accepts, so by another device. False if its record omits the payout.
 */
const isRedeemedForLess = (redeemed: DualOrderRecord, requested: string): boolean => {
  const payout = outcomeOf(redeemed);
  return payout !== undefined && !isPromisedAmountStillAcceptable(payout.amount, requested);
};

/**
 * Ends an investment early. Each request names the expected payout, and the service rejects it if it would pay less. The next
 * request then names the current payout; the user has to confirm it first if it is clearly lower than the last confirmed one.
 * `confirmedPayout` includes the share of a leader.
 */
export const redeemSteps = async (
  order: DualOrderRecord,
  confirmedPayout: string,
  { send, loadRedeemed, check, userPayout }: RedemptionTarget,
  tools: ChangeTools,
): Promise<Redeemed> => {
  const sendRequest = async (redeem_amount: string) => {
    if (check) await tools.check(check);
    const response = await tools.send<RedeemReply | 'redeemedForLess'>(
      (requestId) => send({ redeem_amount }, requestId),
      () =>
        loadRedeemed().pipe(
          map((redeemed) => {
            if (!redeemed) return undefined;
            return isRedeemedForLess(redeemed, redeem_amount)
              ? 'redeemedForLess'
              : { status: CommitRedeemStatus.SUCCESS };
          }),
        ),
    );
    if (response === 'redeemedForLess') throw { message: $st('dual_redeem_too_late') };
    return response;
  };
  const infoOf = (redemption: DualRedemption) => getRedeemInfo(order, redemption);
  const hasPayout = (redemption: DualRedemption | undefined): redemption is DualRedemption =>
    redemption !== undefined && !Number.isNaN(Number(infoOf(redemption).finalSettlement));

  /** The user's part of the payout, as they have last confirmed it. */
  let lastConfirmed = userPayout?.confirmedPayout ?? confirmedPayout;
  let requested = confirmedPayout;
  let response = await sendRequest(requested);
  while (response.status === CommitRedeemStatus.PROFIT_DECLINE) {
    const reportedPayout = response.currentRefundInfo;
    const latest = hasPayout(reportedPayout)
      ? reportedPayout
      : await firstValueFrom(DCMV2.redemption(order.client_dual_id));
    const payout = infoOf(latest);
    const userAmount = userPayout ? userPayout.of(latest) : payout.finalSettlement;
    // Users can't confirm an unknown amount.
    if (!hasPayout(latest) || Number.isNaN(Number(userAmount)))
      throw { message: $st('dual_redeem_too_late') };
    // A service that rejects its own amount would do so forever.
    if (Number(payout.finalSettlement) === Number(requested)) throw { message: $st('dual_redeem_too_late') };
    if (!isPromisedAmountStillAcceptable(userAmount, lastConfirmed)) {
      await tools.askUser(confirmLowerPayout({ ...payout, finalSettlement: userAmount }, lastConfirmed));
      lastConfirmed = userAmount;
    }
    requested = payout.finalSettlement;
    response = await sendRequest(requested);
  }
  return { isPayoutReceived: await waitForRedemption(loadRedeemed) };
};
