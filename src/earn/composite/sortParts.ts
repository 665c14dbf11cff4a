import { compareNumbers } from '@/earn/products/compareNumbers';
import { expectedRateOf } from '@/earn/products/yearlyRates';
import { SortMethod, type Sorting } from '@/market/selection/sorting';
import type { Numeric } from '@/network/number/SafeDecimal';
import { type PortfolioPart, investedInPart } from './parts';

/** Sort keys for lists of parts: the products in which a portfolio invests. */
export const SortKey = {
  /** The initial order of lists without a column for the funding rate: sorts by this rate, always highest first. */
  fee24hRate: 'fee_24h_rate',
  /** The column for the funding rate: sorts by the same rate, in either direction. */
  fundingRate: 'latest_funding_rate',
  apr24h: 'apr_24h',
  nextApr: 'next_apr',
  investment: 'investment',
  weight: 'weight',
} as const;
export type SortKey = (typeof SortKey)[keyof typeof SortKey];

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
  const isAscending = method === SortMethod.asc && key !== SortKey.fee24hRate;
  if (!isAscending) return parts.toSorted((a, b) => compare(b, a));
  if (key !== SortKey.apr24h) return parts.toSorted(compare);
  // Puts the worst part on top, for example to redeem it: of those with the lowest 24-hour rate, the one with the lowest next rate.
  const compareNextRates = compareBy(values.next_apr);
  return parts.toSorted((a, b) => compare(a, b) || compareNextRates(a, b));
};
