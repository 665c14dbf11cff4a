import { type Sorting, SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import type { DynamicSortKey } from './columns';

/** How a list is sorted, and what its last column tells. */
export interface ListSorting extends Sorting<SymbolSortKey> {
  dynamicSortKey: DynamicSortKey;
}

export const mostTradedFirst: ListSorting = {
  key: SymbolSortKey.vol,
  method: SortMethod.desc,
  dynamicSortKey: 'changed',
};

/** Favourites stand as the user has put them. */
export const ownOrder: ListSorting = {
  key: SymbolSortKey.pair,
  method: SortMethod.unknown,
  dynamicSortKey: 'changed',
};
