import { compareNumbers } from '@/earn/products/compareNumbers';
import { expectedRateOf } from '@/earn/products/yearlyRates';
import { SortMethod, type Sorting } from '@/market/selection/sorting';
import type { Numeric } from '@/network/number/SafeDecimal';
import { type PortfolioPart, investedInPart } from './parts';

/** Sort keys for lists of parts. */
export const SortKey = {
  fee24hRate: 'fee_24h_rate',
  fundingRate: 'latest_funding_rate',
  apr24h: 'apr_24h',
  nextApr: 'next_apr',
  investment: 'investment',
  weight: 'weight',
} as const;
export type SortKey = (typeof SortKey)[keyof typeof SortKey];

/** Initial order: by the funding rate, highest first. */
export const DEFAULT_SORT_METHOD: Sorting<SortKey> = { key: SortKey.fee24hRate, method: SortMethod.desc };

// `fee_24h_rate` and `latest_funding_rate` both sort by it, but only the latter can be reversed.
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

/**
 * Sorts parts by a key. `fee_24h_rate` ignores `method` and always starts with the highest, for lists without a column for it. If
 * `apr_24h` is sorted ascending, the next rate decides between equal parts.
 */
export const sortParts = (
  parts: readonly PortfolioPart[],
  { key, method }: Sorting<SortKey>,
): PortfolioPart[] => {
  const compare = compareBy(values[key]);
  if (method !== SortMethod.asc || key === SortKey.fee24hRate) return parts.toSorted((a, b) => compare(b, a));
  const compareNextRates = compareBy(values.next_apr);
  return parts.toSorted((a, b) => compare(a, b) || (key === SortKey.apr24h ? compareNextRates(a, b) : 0));
};
