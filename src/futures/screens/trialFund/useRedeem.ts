import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { toast } from '@/component/toast/toast';
import { redeemCoupon } from '@/futures/trialFund/trialChanges';
import type { RewardCoupon } from '@/futures/trialFund/TrialFundAPI';
import { calculateRequiredAmount, RedeemErrorCode } from '@/futures/trialFund/trialRules';
import { isRecord } from '@/network/values';
import { askForReplacement } from './conflictSheet';

const rejectionTexts: Partial<Record<string, PlainMessageId>> = {
  [RedeemErrorCode.KYC_INVALID]: 'trial_refused_identity',
  [RedeemErrorCode.HAS_FUTURES_POSITION]: 'trial_refused_positions',
  [RedeemErrorCode.TAPI_DELETE_PENDING]: 'trial_refused_pending',
  [RedeemErrorCode.RECYCLEING]: 'trial_refused_pending',
};
const insufficientBalanceCodes: ReadonlySet<string> = new Set([
  RedeemErrorCode.BALANCE_NOT_MEET_DISCOUNT,
  RedeemErrorCode.BALANCE_NOT_ENOUGH,
  RedeemErrorCode.TAPI_NOT_ENOUGH_MONEY,
]);

/**
 * Redeems a coupon for trial funds, which the exchange lends to users for futures trading. Asks first if they would replace
 * existing ones. Some coupons require money of the user's own: if it is missing, offers to transfer it.
 */
export const useRedeem = () => {
  const st = useStr();
  const num = useNum();
  return (coupon: RewardCoupon) => {
    const onOutcome = (outcome: ChangeOutcome) => {
      const errorCode =
        outcome.status === 'rejected' && isRecord(outcome.error) ? String(outcome.error.code) : '';
      const rejectionText = rejectionTexts[errorCode];
      if (rejectionText) toast(st(rejectionText), 4000);
      else if (insufficientBalanceCodes.has(errorCode)) {
        // The user's own money that the futures account must contain. 0 if the coupon requires none.
        const requiredBalance = calculateRequiredAmount(coupon);
        AlertOb({
          title: st('trial_refused_money_title'),
          content: Number(requiredBalance)
            ? st('trial_needs_own', { amount: num(requiredBalance, { coin: 'USDT' }) })
            : undefined,
          okText: st('transfer_button_title'),
        }).subscribe(
          (isConfirmed) =>
            // `isOnTheWay`: the transfer page closes after the transfer.
            isConfirmed && navigate('FutureAccountCoinTransfer', { coin: 'USDT', isOnTheWay: true }),
        );
      } else reportOutcome(st('trial_redeemed'))(outcome);
    };
    return redeemCoupon(coupon, (lostAmount) => askForReplacement({ lostAmount, coupon }), onOutcome);
  };
};
