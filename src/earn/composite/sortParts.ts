import { compareNumbers } from '@/earn/products/compareNumbers';
import { expectedRateOf } from '@/earn/products/yearlyRates';
import { SortMethod, type Sorting } from '@/market/selection/sorting';
import type { Numeric } from '@/network/number/SafeDecimal';
import { type PortfolioPart, investedInPart } from './parts';

/** Sort keys for lists of parts: the products in which a portfolio invests. */
export const SortKey = {
  /** The funding rate, always highest first: the initial order of lists without a column for it. */
  fee24hRate: 'fee_24h_rate',
  /** The same rate in lists with a column for it, where the user can reverse the order. */
  fundingRate: 'latest_funding_rate',
  apr24h: 'apr_24h',
  nextApr: 'next_apr',
  investment: 'investment',
  weight: 'weight',
} as const;
export type SortKey = (typeof SortKey)[keyof typeof SortKey];

/** Initial order: by the funding rate, highest first. */
export const DEFAULT_SORT_METHOD: Sorting<SortKey> = { key: SortKey.fee24hRate, method: SortMethod.desc };

const fundingRateOf = ({ product }: PortfolioPart) => product.product_funding_rate?.latest_rate;
const values: Record<SortKey, (part: PortfolioPart) => Numeric | undefined> = {
  fee_24h_rate: fundingRateOf,
  latest_funding_rate: fundingRateOf,
  apr_24h: ({ product }) => product.public_lending_apr?.one_day_avg_apr,
  next_apr: ({ product }) => expectedRateOf(product),
  investment: investedInPart,
  weight: ({ product }) => product.weight,
};

const compareBy = (value: (typeof values)[SortKey]) => (a: PortfolioPart, b: PortfolioPart) =>
  compareNumbers(value(a), value(b));

/** Sorts parts by a key. */
export const sortParts = (
  parts: readonly PortfolioPart[],
  { key, method }: Sorting<SortKey>,
): PortfolioPart[] => {
  const compare = compareBy(values[key]);
  const isDescending = method !== SortMethod.asc || key === SortKey.fee24hRate;
  if (isDescending) return parts.toSorted((a, b) => compare(b, a));
  if (key !== SortKey.apr24h) return parts.toSorted(compare);
  // Parts with the same rate of the last 24 hours are sorted by their next rate. Only the ascending order does this.
  const compareNextRates = compareBy(values.next_apr);
  return parts.toSorted((a, b) => compare(a, b) || compareNextRates(a, b));
};
