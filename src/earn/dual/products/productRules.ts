import { isPositive } from '@/earn/dual/figures';
import { DualCoinType, type DualProduct } from '@/earn/dual/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Percentage by which the strike price is above the latest price; negative if it is below. Undefined without a latest price. */
export const calcIndexPriceGapDecimal = ({
  latest,
  product,
}: {
  latest: Numeric | undefined;
  product: Pick<DualProduct, 'strike'>;
}): SafeDecimal | undefined => {
  if (!isPositive(latest)) return undefined;
  return new SafeDecimal(product.strike).minus(latest).div(latest).times(100);
};

/**
 * Whether the market price has passed the strike. Products with the type `base` would sell the invested coin below the market,
 * others would buy a coin above it.
 */
export const isStrikePassed = (
  product: Pick<DualProduct, 'strike' | 'dual_type'>,
  latest: Numeric | undefined,
): boolean => {
  const gap = calcIndexPriceGapDecimal({ latest, product });
  if (!gap) return false;
  return product.dual_type === DualCoinType.base ? gap.lessThan(0) : gap.greaterThan(0);
};

/** Minimum and maximum investment. Missing limits don't apply. */
export const investmentLimits = ({
  invest_min: min = '0',
  invest_max: max = 'Infinity',
}: Pick<DualProduct, 'invest_min' | 'invest_max'>) => ({
  min: new SafeDecimal(min),
  max: new SafeDecimal(max),
});

/** Quote currency of a pair on the spot market. The servers call dollars "USDXO" in index prices; spot pairs have USDT. */
export const getAppropriateQuote = (quote: string): string => (quote === 'USDXO' ? 'USDT' : quote);
