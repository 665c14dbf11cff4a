import { useAccountInfo } from '@/account/state/accountHooks';
import { useVipLevelConfig } from '@/account/vip/fees';
import { ownFees } from '@/account/vip/marketFees';
import { countOf } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** What each coin costs with the fee that the exchange sets aside beside its price. */
export const priceWithFee = (price: Numeric, feeRate: Numeric = 0): SafeDecimal =>
  new SafeDecimal(feeRate).plus(1).times(price);

/**
 * The share of its value that an order costs the user: one that waits first, and one that trades at once. Some pay less than
 * their level does. Nothing until it is known.
 */
export const useSpotFees = () => {
  const { membership } = useAccountInfo();
  const { vipLevelFeeConfigMap: fees } = useVipLevelConfig();
  const byLevel: Partial<Record<string, { spotMaker: number; spotTaker: number }>> = fees;
  const level = byLevel[membership?.vipLevel ?? 'none'] ?? fees.none;
  const [maker, taker] = membership && !membership.isAssumed ? ownFees(membership).spot : [];
  return {
    maker: countOf(maker) ?? countOf(level?.spotMaker),
    taker: countOf(taker) ?? countOf(level?.spotTaker),
  };
};

export const useSpotFeeRate = (): number | undefined => useSpotFees().taker;
