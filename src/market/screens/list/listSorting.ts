import { type Sorting, SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import type { DynamicSortKey } from './columns';

/** Sorting of a list, and the content of its last column. */
export interface ListSorting extends Sorting<SymbolSortKey> {
  /** Content of the last column, which the user selects. "changed" is the price change. */
  dynamicSortKey: DynamicSortKey;
}

export const sortByVolume: ListSorting = {
  key: SymbolSortKey.vol,
  method: SortMethod.desc,
  dynamicSortKey: 'changed',
};

/** Keeps the user's own order of favourites: the method `unknown` doesn't sort, whatever the key. */
export const userOrder: ListSorting = {
  key: SymbolSortKey.pair,
  method: SortMethod.unknown,
  dynamicSortKey: 'changed',
};
