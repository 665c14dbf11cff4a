import type { DualProduct } from '@/earn/dual/terms';
import { getRemainingDays } from './annualized';

// Filters for lists of products: strike price, term and yearly rate.

export const DualProductFilterKind = { strike: 1, term: 2, apr: 3 } as const;
export type DualProductFilterKind = (typeof DualProductFilterKind)[keyof typeof DualProductFilterKind];

export interface ProductFilter {
  /** Limits of the strike price, as decimal strings. An empty string means no limit. */
  min: string;
  max: string;
  /** Terms in days that are filtered out. Undefined until the user has confirmed the filter for terms. */
  excluded?: readonly number[];
  /** Minimum yearly rate, in percent. */
  rate: number;
}

export const noFilter: ProductFilter = { min: '', max: '', rate: 0 };
/** Choices for `rate`. */
export const minRates = [0, 5, 10, 20, 50, 100] as const;

/** The fields that the panel of a filter confirms or resets. */
export const fieldsOfFilter = (
  kind: DualProductFilterKind,
  filter: ProductFilter,
): Partial<ProductFilter> => {
  if (kind === DualProductFilterKind.strike) return { min: filter.min, max: filter.max };
  return kind === DualProductFilterKind.term ? { excluded: filter.excluded ?? [] } : { rate: filter.rate };
};

type ListedProduct = Pick<DualProduct, 'strike' | 'expire_time' | 'annualizedValue'>;

/** Limits are inclusive. `annualizedValue` is a fraction. */
export const matchesFilter = (
  { strike, expire_time, annualizedValue }: ListedProduct,
  filter: ProductFilter,
) =>
  (filter.min === '' || Number(strike) >= Number(filter.min)) &&
  (filter.max === '' || Number(strike) <= Number(filter.max)) &&
  !filter.excluded?.includes(getRemainingDays(expire_time)) &&
  Number(annualizedValue) * 100 >= filter.rate;

/** Distinct terms in days, ascending. */
export const distinctTermsOf = (products: readonly ListedProduct[]): number[] =>
  [...new Set(products.map(({ expire_time }) => getRemainingDays(expire_time)))].toSorted((a, b) => a - b);
