import { now } from '@/network/clock/now';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { type RewardCoupon, TrialFundAPI } from './TrialFundAPI';

export const trialCoupons: ServerQuery<RewardCoupon[]> = {
  key: ['futuresTrialCoupons'],
  ask: () => TrialFundAPI.getCouponList(),
};

/** Whether a coupon can still become trial money. */
export const isRedeemable = ({ status, expire_time }: RewardCoupon): boolean =>
  status === 'AVAILABLE' && (expire_time <= 0 || expire_time > now());

/** What all coupons that wait are worth, in USDT; nothing where there are none, or that isn't known. */
export const usePendingReward = (): string | undefined => {
  const open = useQuery(trialCoupons).data?.filter(isRedeemable);
  return open?.length
    ? open.reduce((sum, { reward_usdt }) => sum.plus(reward_usdt), new SafeDecimal(0)).toFixed()
    : undefined;
};
