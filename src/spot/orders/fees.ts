import { useAccountInfo } from '@/account/state/accountHooks';
import { useVipLevelConfig } from '@/account/vip/fees';
import { userFeesOf } from '@/account/vip/marketFees';
import { toOptionalNumber } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Price per coin including the fee. The exchange locks both when it accepts a purchase. */
export const priceWithFee = (price: Numeric, feeRate: Numeric = 0): SafeDecimal =>
  new SafeDecimal(feeRate).plus(1).times(price);

/**
 * The user's maker and taker fee, as fractions of an order's value. Some users pay less than their level. `undefined` while
 * loading.
 */
export const useSpotFees = () => {
  const { membership } = useAccountInfo();
  const { vipLevelFeeConfigMap: fees } = useVipLevelConfig();
  const feesByLevel: Partial<Record<string, { spotMaker: number; spotTaker: number }>> = fees;
  const level = feesByLevel[membership?.vipLevel ?? 'none'] ?? fees.none;
  // After an error, the membership is assumed: its fees are the defaults, not those of the user.
  const [maker, taker] = membership && !membership.isAssumed ? userFeesOf(membership).spot : [];
  return {
    maker: toOptionalNumber(maker) ?? toOptionalNumber(level?.spotMaker),
    taker: toOptionalNumber(taker) ?? toOptionalNumber(level?.spotTaker),
  };
};

/** Fee rate for estimates of an order: the taker fee, as a fraction. `undefined` while loading. */
export const useSpotFeeRate = (): number | undefined => useSpotFees().taker;
