import { createContext, use } from 'react';
import { SortMethod } from '@/market/selection/sorting';
import { stringEnum } from '@/network/stringEnum';

/** Figures by which the user's tokens can be sorted. `value`, `cost` and `pnl` are those of the whole balance. */
export const CoinSortKey = stringEnum('value', 'price', 'pnl', 'cost');
export type CoinSortKey = keyof typeof CoinSortKey;

export interface CoinSorting {
  key: CoinSortKey;
  method: SortMethod;
}

/** Highest value first. */
export const DEFAULT_SORT_METHOD: CoinSorting = { key: 'value', method: SortMethod.desc };

export const CoinListContext = createContext(DEFAULT_SORT_METHOD);
export const useCoinListSortMethod = () => use(CoinListContext);

/** Sorting after a tap on `key`: another column starts with its highest value, and the same column is reversed. */
export const nextSorting = (last: CoinSorting, key: CoinSortKey): CoinSorting => ({
  key,
  method: key === last.key && last.method === SortMethod.desc ? SortMethod.asc : SortMethod.desc,
});
