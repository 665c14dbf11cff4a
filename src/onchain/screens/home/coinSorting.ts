import { createContext, use } from 'react';
import { SortMethod } from '@/market/selection/sorting';
import { named } from '@/network/named';

/** By what the user's tokens can be ordered. */
export const CoinSortKey = named('value', 'price', 'pnl', 'cost');
export type CoinSortKey = keyof typeof CoinSortKey;

export interface CoinSorting {
  key: CoinSortKey;
  method: SortMethod;
}

/** The largest holdings first. */
export const DEFAULT_SORT_METHOD: CoinSorting = { key: 'value', method: SortMethod.desc };

export const CoinListContext = createContext(DEFAULT_SORT_METHOD);
export const useCoinListSortMethod = () => use(CoinListContext);

/** Another column begins with its largest; a second tap turns it over. */
export const nextSorting = (last: CoinSorting, key: CoinSortKey): CoinSorting => ({
  key,
  method: key === last.key && last.method === SortMethod.desc ? SortMethod.asc : SortMethod.desc,
});
