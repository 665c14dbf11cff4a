import { isPositive } from '@/earn/dual/figures';
import { DualCoinType, type DualProduct } from '@/earn/dual/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Difference between the strike price and the latest price, in percent. */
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

/** Whether the market price has passed the strike: the product would sell below the market, or buy above it. */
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

/** Quote currency of a pair on the spot market: index prices are in USD, for which USDT is used there. */
export const getAppropriateQuote = (quote: string): string => (quote === 'USDXO' ? 'USDT' : quote);
