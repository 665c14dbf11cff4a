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
import { DCMV2 } from '@/earn/dual/DCMV2';
import { second } from '@/network/clock/spans';
import { confirmLowerPayout } from './confirmLowerPayout';
import { CommitRedeemStatus, type RedeemReply } from './investmentRequests';
import type { DualOrderRecord, DualRedemption } from './orderTerms';
import { payoutOfOrder } from './payouts';
import { getRedeemInfo } from './redeemInfo';

export interface Redeemed {
  /** Whether the payout has arrived. */
  isPayoutReceived: boolean;
}

/** The user's part of a payout that is shared with a leader. */
export interface UserPayout {
  /** As confirmed before the first request. */
  confirmed: string;
  /** Returns the user's part of a later payout. */
  calculate: (latest: DualRedemption) => string;
}

interface EarlyRedemption {
  order: DualOrderRecord;
  /** The payout that the user has confirmed, including the share of a leader. */
  confirmedTotal: string;
  send: (request: { redeem_amount: string }, requestId: string) => Observable<RedeemReply>;
  /** Emits the investment once it is redeemed, and undefined before. Also used to find the result after a lost response. */
  loadRedeemed: () => Observable<DualOrderRecord | undefined>;
  /** Runs before each request. */
  check?: Check;
  /** Set if a leader can get a share of the payout, so that the user receives less than the total. */
  userPayout?: UserPayout;
}

/** Polls for up to five seconds whether an investment is redeemed. Resolves with false on errors: the payout can still follow. */
const waitForRedemption = (loadRedeemed: EarlyRedemption['loadRedeemed']): Promise<boolean> =>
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
 * Whether an investment was redeemed for less than this device has requested: then another device has redeemed it. False if its
 * record omits the payout.
 */
const isRedeemedForLess = (redeemed: DualOrderRecord, requested: string): boolean => {
  const payout = payoutOfOrder(redeemed);
  return payout !== undefined && !isPromisedAmountStillAcceptable(payout.amount, requested);
};

const tooLateError = () => ({ message: $st('dual_redeem_too_late') });

/**
 * Redeems an investment early. Each request contains the expected payout, and the server rejects it if it would pay less
 * (`PROFIT_DECLINE`). The request is then repeated with the current payout, which the user confirms first if it is clearly lower than
 * the last confirmed one.
 */
export const redeemSteps = async (
  { order, confirmedTotal, send, loadRedeemed, check, userPayout }: EarlyRedemption,
  tools: ChangeTools,
): Promise<Redeemed> => {
  const sendRequest = async (redeem_amount: string) => {
    if (check) await tools.check(check);
    const response = await tools.send<RedeemReply | 'redeemedForLess'>(
      (requestId) => send({ redeem_amount }, requestId),
      // Finds the result if the response is lost.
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
    if (response === 'redeemedForLess') throw tooLateError();
    return response;
  };
  const infoOf = (redemption: DualRedemption) => getRedeemInfo(order, redemption);
  const isPayoutKnown = (redemption: DualRedemption | undefined): redemption is DualRedemption =>
    redemption !== undefined && !Number.isNaN(Number(infoOf(redemption).finalSettlement));

  /** The current payout: from the rejection, or requested if that omits it. */
  const loadLatest = async ({ currentRefundInfo: reported }: RedeemReply) =>
    isPayoutKnown(reported) ? reported : firstValueFrom(DCMV2.redemption(order.client_dual_id));

  // The user confirms only their own part of the payout. Without a leader, that is the total.
  let confirmedPart = userPayout?.confirmed ?? confirmedTotal;
  /** Asks the user if the current payout is clearly lower for them than the last confirmed one. */
  const confirmIfLower = async (latest: DualRedemption) => {
    const info = infoOf(latest);
    const latestPart = userPayout ? userPayout.calculate(latest) : info.finalSettlement;
    // Users can't confirm an unknown amount.
    if (Number.isNaN(Number(latestPart))) throw tooLateError();
    if (isPromisedAmountStillAcceptable(latestPart, confirmedPart)) return;
    await tools.askUser(confirmLowerPayout({ ...info, finalSettlement: latestPart }, confirmedPart));
    confirmedPart = latestPart;
  };

  // Requests contain the total payout.
  let sentTotal = confirmedTotal;
  let response = await sendRequest(sentTotal);
  while (response.status === CommitRedeemStatus.PROFIT_DECLINE) {
    const latest = await loadLatest(response);
    const latestTotal = infoOf(latest).finalSettlement;
    // A server that rejects its own current payout would do so forever.
    const isRejectedAgain = Number(latestTotal) === Number(sentTotal);
    if (!isPayoutKnown(latest) || isRejectedAgain) throw tooLateError();
    await confirmIfLower(latest);
    sentTotal = latestTotal;
    response = await sendRequest(sentTotal);
  }
  return { isPayoutReceived: await waitForRedemption(loadRedeemed) };
};
