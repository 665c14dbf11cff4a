import { compareNumbers } from '@/earn/products/compareNumbers';
import { expectedRateOf } from '@/earn/products/yearlyRates';
import { SortMethod, type Sorting } from '@/market/selection/sorting';
import type { Numeric } from '@/network/number/SafeDecimal';
import { type PortfolioPart, investedInPart } from './parts';

/** Sort keys for lists of parts: the products in which a portfolio invests. */
export const SortKey = {
  /** By funding rate, always highest first. For lists that don't show this rate. */
  fee24hRate: 'fee_24h_rate',
  /** By funding rate, in either direction. For lists with a column for it. */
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
  // Among parts with the same 24-hour rate, the lowest next rate comes first. In descending order, they stay as they were.
  const compareNextRates = compareBy(values.next_apr);
  return parts.toSorted((a, b) => compare(a, b) || compareNextRates(a, b));
};
