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
import { payoutOfOrder } from './payouts';
import { getRedeemInfo } from './redeemInfo';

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
   * Set if a leader can get a share of the payout. `confirmed`: the rest, which the user receives, as confirmed before the first
   * request. `calculate` returns it for a later payout.
   */
  userPayout?: { confirmed: string; calculate: (latest: DualRedemption) => string };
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
  const payout = payoutOfOrder(redeemed);
  return payout !== undefined && !isPromisedAmountStillAcceptable(payout.amount, requested);
};

/**
 * Ends an investment early. Each request names the expected payout, and the service rejects it if it would pay less. The next
 * request then names the current payout; the user has to confirm it first if it is clearly lower than the last confirmed one.
 * `confirmedTotal` is the payout that the user has confirmed, with the share of a leader.
 */
export const redeemSteps = async (
  order: DualOrderRecord,
  confirmedTotal: string,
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
  const isPayoutKnown = (redemption: DualRedemption | undefined): redemption is DualRedemption =>
    redemption !== undefined && !Number.isNaN(Number(infoOf(redemption).finalSettlement));

  /** What the user receives, as last confirmed. */
  let confirmedByUser = userPayout?.confirmed ?? confirmedTotal;
  let requestedTotal = confirmedTotal;
  let response = await sendRequest(requestedTotal);
  while (response.status === CommitRedeemStatus.PROFIT_DECLINE) {
    const { currentRefundInfo: reported } = response;
    const latest = isPayoutKnown(reported)
      ? reported
      : await firstValueFrom(DCMV2.redemption(order.client_dual_id));
    const info = infoOf(latest);
    const { finalSettlement: latestTotal } = info;
    const latestForUser = userPayout ? userPayout.calculate(latest) : latestTotal;
    // Users can't confirm an unknown amount.
    if (!isPayoutKnown(latest) || Number.isNaN(Number(latestForUser)))
      throw { message: $st('dual_redeem_too_late') };
    // A service that rejects its own amount would do so forever.
    if (Number(latestTotal) === Number(requestedTotal)) throw { message: $st('dual_redeem_too_late') };
    if (!isPromisedAmountStillAcceptable(latestForUser, confirmedByUser)) {
      await tools.askUser(confirmLowerPayout({ ...info, finalSettlement: latestForUser }, confirmedByUser));
      confirmedByUser = latestForUser;
    }
    requestedTotal = latestTotal;
    response = await sendRequest(requestedTotal);
  }
  return { isPayoutReceived: await waitForRedemption(loadRedeemed) };
};
