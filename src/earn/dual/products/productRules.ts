import type { DualProduct } from '@/earn/dual/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** How far the strike price lies from the latest one, in percent. */
export const calcIndexPriceGapDecimal = ({
  latest,
  product,
}: {
  latest: Numeric | undefined;
  product: Pick<DualProduct, 'strike'>;
}): SafeDecimal | undefined => {
  const price = new SafeDecimal(latest);
  return price.isZero() ? undefined : new SafeDecimal(product.strike).minus(price).div(price).times(100);
};

/**
 * The quote under which the spot market prices a pair: indexes are told in dollars, whichever coin stands for them.
 */
export const getAppropriateQuote = (quote: string): string => (quote === 'USDXO' ? 'USDT' : quote);
