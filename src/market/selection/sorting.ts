import { named } from '@/network/named';

/** What the market lists can be sorted by. */
export const SymbolSortKey = named(
  'pair',
  'price',
  'changed',
  'vol',
  'baseVol',
  'quoteVol',
  'marketCap',
  'fundingFee',
  'onlineAt',
);
export type SymbolSortKey = keyof typeof SymbolSortKey;

/** What the lists of funding rates can be sorted by. */
export const FeeRateSortKey = named('annualized');
export type FeeRateSortKey = keyof typeof FeeRateSortKey;

/** `unknown` leaves a list as it is. */
export const SortMethod = named('asc', 'desc', 'unknown');
export type SortMethod = keyof typeof SortMethod;

export interface Sorting<Key> {
  key: Key;
  method: SortMethod;
}

/** What a press on a column's title does: the most comes first, then the least. */
export const sortedBy = <Key>(key: Key, last: Sorting<Key>): Sorting<Key> => ({
  key,
  method: last.key === key && last.method === SortMethod.desc ? SortMethod.asc : SortMethod.desc,
});
