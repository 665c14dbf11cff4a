import { now } from '@/network/clock/now';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { type RewardCoupon, TrialFundAPI } from './TrialFundAPI';
import { isSameDiscountRate } from './trialRules';

/** Coupons that the user can redeem for trial funds, which the exchange lends for futures trading. */
export const trialCoupons: ServerQuery<RewardCoupon[]> = {
  key: ['futuresTrialCoupons'],
  queryFn: () => TrialFundAPI.getCouponList(),
};

/** Whether a coupon can still be redeemed. An expiry time of 0 means that it doesn't expire. */
export const isRedeemable = ({ status, expire_time }: RewardCoupon): boolean =>
  status === 'AVAILABLE' && (expire_time <= 0 || expire_time > now());

/**
 * Maximum amount in USDT that the user can get from coupons. Only coupons with the same `discount_rate` can be combined, so this is
 * the highest total of one rate. Undefined without coupons and while loading.
 */
export const usePendingReward = (): string | undefined => {
  const redeemable = useQuery(trialCoupons).data?.filter(isRedeemable);
  if (!redeemable?.length) return undefined;
  // For each coupon, the total of all coupons with its rate.
  const totals = redeemable.map(({ discount_rate }) =>
    SafeDecimal.sum(
      ...redeemable
        .filter((other) => isSameDiscountRate(other.discount_rate, discount_rate))
        .map(({ reward_usdt }) => reward_usdt),
    ),
  );
  return SafeDecimal.max(...totals).toFixed();
};
