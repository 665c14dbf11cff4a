import type { DualProduct } from '@/earn/dual/terms';
import { type Sorting, SortMethod } from '@/market/selection/sorting';

export type DualCoinSortKey = 'price' | 'date' | 'annualized';

type ListedProduct = Pick<DualProduct, 'strike' | 'expire_time' | 'annualizedValue'>;
const valueOf: Record<DualCoinSortKey, (product: ListedProduct) => number> = {
  price: ({ strike }) => Number(strike),
  date: ({ expire_time }) => expire_time,
  annualized: ({ annualizedValue }) => Number(annualizedValue),
};

/**
 * Sorts descending for each `method` except `asc`, also for `unknown`. When sorted by date, products with the same end are listed
 * by ascending strike price, whatever the `method`.
 */
export const sortProducts = <Product extends ListedProduct>(
  products: readonly Product[],
  { key, method }: Sorting<DualCoinSortKey>,
): Product[] => {
  const sign = method === SortMethod.asc ? 1 : -1;
  const value = valueOf[key];
  return products.toSorted(
    (a, b) => sign * (value(a) - value(b)) || (key === 'date' ? Number(a.strike) - Number(b.strike) : 0),
  );
};
