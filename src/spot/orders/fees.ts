import { useAccountInfo } from '@/account/state/accountHooks';
import { type FeesWithPercents, useVipLevelConfig } from '@/account/vip/fees';
import { levelFeesOf, userFeesOf } from '@/account/vip/marketFees';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toOptionalNumber } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Price per coin including the fee. The exchange locks both when it accepts a purchase. */
export const priceWithFee = (price: Numeric, feeRate: Numeric = 0): SafeDecimal =>
  new SafeDecimal(feeRate).plus(1).times(price);

/**
 * The user's maker and taker fee for a pair, as fractions of an order's value. Some users pay less than their level. `undefined`
 * while loading.
 */
export const useSpotFees = ({ isLeverage }: Pick<ExchangeSymbol, 'isLeverage'>) => {
  const { membership } = useAccountInfo();
  const { vipLevelFeeConfigMap: fees } = useVipLevelConfig();
  const feesByLevel: Partial<Record<string, FeesWithPercents>> = fees;
  const level = feesByLevel[membership?.vipLevel ?? 'none'] ?? fees.none;
  // After an error, the membership is assumed: its fees are the defaults, not those of the user.
  const userFees = membership && !membership.isAssumed ? userFeesOf(membership) : undefined;
  const market = isLeverage ? 'leveraged' : 'spot';
  const [maker, taker] = userFees?.[market] ?? [];
  const [levelMaker, levelTaker] = level ? levelFeesOf(level)[market] : [];
  return {
    maker: toOptionalNumber(maker) ?? toOptionalNumber(levelMaker),
    taker: toOptionalNumber(taker) ?? toOptionalNumber(levelTaker),
  };
};

/** Fee rate for estimates of an order: the taker fee, as a fraction. `undefined` while loading. */
export const useSpotFeeRate = (symbol: Pick<ExchangeSymbol, 'isLeverage'>): number | undefined =>
  useSpotFees(symbol).taker;
