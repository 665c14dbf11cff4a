import { KycUserLevel } from '@/account/client/KycLevel';
import type { KycData } from '@/account/kyc/KycData';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { RewardCoupon } from './TrialFundAPI';

// Trial funds are money that the exchange lends to the user for futures trading. The user redeems a coupon to get them.

/** Reasons why a coupon can't be redeemed. */
export const RedeemErrorCode = {
  KYC_INVALID: 'V_TRIAL_FUND_COUPON_KYC_INVALID',
  // This one, `BALANCE_NOT_ENOUGH` and `TAPI_NOT_ENOUGH_MONEY` mean that the user must first add funds: see `useRedeem`.
  BALANCE_NOT_MEET_DISCOUNT: 'TAPI_BALANCE_NOT_MEET_DISCOUNTRATE',
  BALANCE_NOT_ENOUGH: 'V_TRIAL_FUND_COUPON_BALANCE_NOT_ENOUGH',
  HAS_FUTURES_POSITION: 'V_TRIAL_FUND_COUPON_HAS_FUTURES_POSITION',
  /** The previous trial fund is still being returned, as for `RECYCLEING`. */
  TAPI_DELETE_PENDING: 'TAPI_DELETE_PENDING',
  RECYCLEING: 'V_TRIAL_FUND_COUPON_RECYCLING',
  TAPI_NOT_ENOUGH_MONEY: 'TAPI_NOT_ENOUGH_MONEY',
} as const;

/** Maximum share of trial funds in the user's balance. Without a rate it is 1: the user needs no money of their own. */
const rateOf = (discountRate?: string) => new SafeDecimal(discountRate || 1);

/**
 * Minimum own balance for redeeming a coupon, in whole USDT. For example, a reward of 10 USDT with a `discount_rate` of 0.1 may be
 * at most 10 % of the balance after redeeming, so the user needs 90 USDT. A rate of 0 sets no limit.
 */
export const calculateRequiredAmount = ({
  discount_rate,
  reward_usdt,
}: Pick<RewardCoupon, 'discount_rate' | 'reward_usdt'>): string => {
  const rate = rateOf(discount_rate);
  if (!rate.greaterThan(0)) return '0';
  const reward = new SafeDecimal(reward_usdt);
  return reward.div(rate).minus(reward).toFixed(0, SafeDecimal.ROUND_UP);
};

/** Trial funds with different rates can't be combined. */
export const isSameDiscountRate = (a?: string, b?: string): boolean => rateOf(a).equals(rateOf(b));

/** Whether the user's verification level is sufficient. Users of `lv99` are exempt. */
export const checkKycLevel = (
  required: number,
  user?: Partial<Pick<KycData, 'kycLevel' | 'userLevel'>>,
): boolean => {
  if (required === 0) return true;
  if (!user) return false;
  const isExempt = Number(user.userLevel) === KycUserLevel.lv99;
  return isExempt || Number(user.kycLevel ?? 0) >= required;
};
