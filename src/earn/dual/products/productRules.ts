import { isPositive } from '@/earn/dual/figures';
import { DualCoinType, type DualProduct } from '@/earn/dual/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** How far the strike price lies from the latest one, in percent. */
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

/** Whether the price has gone past a strike: waiting for it would sell cheaper than the market, or buy dearer. */
export const isPassed = (
  product: Pick<DualProduct, 'strike' | 'dual_type'>,
  latest: Numeric | undefined,
): boolean => {
  const gap = calcIndexPriceGapDecimal({ latest, product });
  if (!gap) return false;
  return product.dual_type === DualCoinType.base ? gap.lessThan(0) : gap.greaterThan(0);
};

/** What a product takes at a time. A limit that it doesn't tell stops nobody. */
export const investmentLimits = ({
  invest_min: min = '0',
  invest_max: max = 'Infinity',
}: Pick<DualProduct, 'invest_min' | 'invest_max'>) => ({
  min: new SafeDecimal(min),
  max: new SafeDecimal(max),
});

/**
 * The quote under which the spot market prices a pair: indexes are told in dollars, whichever coin stands for them.
 */
export const getAppropriateQuote = (quote: string): string => (quote === 'USDXO' ? 'USDT' : quote);
