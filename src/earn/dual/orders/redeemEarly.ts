/*
 * Redeems one order early as a single change, keyed by its `client_dual_id`. `redeemSteps` sends
 * the confirmed payout, asks again if it drops, and polls for the result. `reportRedeemed` then
 * refreshes the dual data and words the message by whether the payout was seen.
 */
import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { refreshDual } from '@/earn/dual/refreshDual';
import { orderLockKey } from './orderLockKey';
import { type DualOrderRecord, DualOrderRedeemState } from './orderTerms';
import { type Redeemed, redeemSteps } from './redeemSteps';

export const reportRedeemed = (outcome: ChangeOutcome<Redeemed>) => {
  refreshDual();
  // Acceptance alone isn't enough: `redeemSteps` also resolves with false when its five-second
  // poll ends or fails, and the payout is then reported as on its way.
  const isPaid = outcome.status === 'accepted' && outcome.reply.isPayoutReceived;
  reportOutcome($st(isPaid ? 'dual_collected' : 'earn_redeem_on_its_way'))(outcome);
};

/** Redeems a single investment early. `confirmedPayout` is the payout that the user has confirmed. */
export const redeemEarly = (
  order: DualOrderRecord,
  confirmedPayout: string,
): Promise<ChangeOutcome<Redeemed>> => {
  const { client_dual_id } = order;
  return change({
    lockKey: orderLockKey(client_dual_id),
    kind: 'earn.redeemDual',
    choice: { client_dual_id, confirmedPayout },
    precondition: noPrecondition('the request contains the confirmed payout'),
    // Leaves out `confirmedPayout`, so requests for one order with different payouts still have
    // the same key.
    dedupeBy: (choice) => choice.client_dual_id,
    steps: (choice, tools) =>
      redeemSteps(
        {
          order,
          confirmedTotal: choice.confirmedPayout,
          send: (request, requestId) => DCMV2.redeem({ client_dual_id, ...request }, requestId),
          // Must stay undefined until REDEEMED, as `redeemSteps` takes any record as proof of
          // success.
          loadRedeemed: () =>
            DCMV2.queryInvestInfo(order).pipe(
              map((latest) => (latest.redeem_state === DualOrderRedeemState.REDEEMED ? latest : undefined)),
            ),
        },
        tools,
      ),
    onOutcome: reportRedeemed,
  });
};
