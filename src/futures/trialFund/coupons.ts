import { now } from '@/network/clock/now';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { type RewardCoupon, TrialFundAPI } from './TrialFundAPI';

export const trialCoupons: ServerQuery<RewardCoupon[]> = {
  key: ['futuresTrialCoupons'],
  queryFn: () => TrialFundAPI.getCouponList(),
};

/** Whether a coupon can still be redeemed. An expiry time of 0 means that it doesn't expire. */
export const isRedeemable = ({ status, expire_time }: RewardCoupon): boolean =>
  status === 'AVAILABLE' && (expire_time <= 0 || expire_time > now());

/** Total value of redeemable coupons in USDT. Undefined without coupons and while loading. */
export const usePendingReward = (): string | undefined => {
  const redeemable = useQuery(trialCoupons).data?.filter(isRedeemable);
  return redeemable?.length
    ? redeemable.reduce((sum, { reward_usdt }) => sum.plus(reward_usdt), new SafeDecimal(0)).toFixed()
    : undefined;
};
