import { stringEnum } from '@/network/stringEnum';

/**
 * Columns by which market lists can be sorted. `changed` is the price change, `onlineAt` the time of listing. `vol` is the volume
 * in dollars, `baseVol` and `quoteVol` are in that coin.
 */
export const SymbolSortKey = stringEnum(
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

/** Columns by which lists of funding rates can be sorted. */
export const FeeRateSortKey = stringEnum('annualized');
export type FeeRateSortKey = keyof typeof FeeRateSortKey;

/** `unknown` keeps the original order. */
export const SortMethod = stringEnum('asc', 'desc', 'unknown');
export type SortMethod = keyof typeof SortMethod;

export interface Sorting<Key> {
  key: Key;
  method: SortMethod;
}

/** Sorting after a tap on a column title: descending first, then ascending. */
export const sortingAfterTap = <Key>(key: Key, current: Sorting<Key>): Sorting<Key> => ({
  key,
  method: current.key === key && current.method === SortMethod.desc ? SortMethod.asc : SortMethod.desc,
});
