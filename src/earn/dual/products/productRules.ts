import { now } from '@/network/clock/now';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { DualProduct } from '../terms';

// How lists of products are put in order, thinned out and described.

const day = 86_400_000;

/** One product for each rate: a later one takes the place of an earlier one where it is preferred. */
export const filterAnnualRates = <Product extends { annualizedRate?: string }>(
  products: readonly Product[],
  isPreferred: (known: Product, next: Product) => boolean,
): Product[] => {
  const kept = new Set<Product>();
  const byRate = new Map<string, Product>();
  for (const product of products) {
    const { annualizedRate: rate } = product;
    const known = rate ? byRate.get(rate) : undefined;
    if (known && !isPreferred(known, product)) continue;
    if (known) kept.delete(known);
    if (rate) byRate.set(rate, product);
    kept.add(product);
  }
  return [...kept];
};

type Listed = Pick<DualProduct, 'strike' | 'expire_time' | 'annualized' | 'is_risk'>;
/** The strikes and the terms that can be chosen, with the products apart by their risk. */
export const selectTrikeAndDate = <Product extends Listed>(products: readonly Product[] = []) => {
  const daysOf = ({ expire_time }: Product) =>
    NumberCommonUtils.formatterDecimalToStr(new SafeDecimal(expire_time - now() + day).div(day), 0);
  const dates = new Map<string, string>();
  for (const product of products)
    if (!dates.has(daysOf(product))) dates.set(daysOf(product), product.annualized);
  return {
    strikes: [...new Set(products.map(({ strike }) => strike))].map((strike) => ({ strike })),
    days: [...dates].map(([days, annualized]) => ({ days, annualized })),
    riskProducts: products.filter(({ is_risk }) => is_risk),
    otherProducts: products.filter(({ is_risk }) => !is_risk),
  };
};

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
