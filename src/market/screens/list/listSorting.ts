import { type Sorting, SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import type { DynamicSortKey } from './columns';

/** Sorting of a list, and the content of its last column. */
export interface ListSorting extends Sorting<SymbolSortKey> {
  dynamicSortKey: DynamicSortKey;
}

export const sortByVolume: ListSorting = {
  key: SymbolSortKey.vol,
  method: SortMethod.desc,
  dynamicSortKey: 'changed',
};

/** Keeps the user's own order of favourites. */
export const userOrder: ListSorting = {
  key: SymbolSortKey.pair,
  method: SortMethod.unknown,
  dynamicSortKey: 'changed',
};
