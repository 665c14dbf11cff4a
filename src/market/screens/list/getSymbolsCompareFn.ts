/*
 * Builds the comparator for sorting a list of pairs. Names are compared as text, while the other
 * columns supply a value through `columns` that is turned into a number first.
 */
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';
import { columns, type SortingData } from './columns';

interface Order extends SortingData {
  sortKey: SymbolSortKey;
  sortMethod: SortMethod;
}

/**
 * Compares by character codes, not by the rules of a language, so capitals come before small
 * letters.
 */
const compareNames = (a: ExchangeSymbol, b: ExchangeSymbol) => {
  const [first, second] = [displayNameOf(a), displayNameOf(b)];
  if (first === second) return 0;
  return first < second ? -1 : 1;
};

/** Returns a function that compares pairs by the value of a column. Unknown values come last in both directions. */
export const getSymbolsCompareFn = (order: Order): ((a: ExchangeSymbol, b: ExchangeSymbol) => number) => {
  const { sortKey, sortMethod, tickerMap } = order;
  // Methods other than `desc` count as ascending, including `unknown`.
  const direction = sortMethod === SortMethod.desc ? -1 : 1;
  if (sortKey === SymbolSortKey.pair)
    return (a: ExchangeSymbol, b: ExchangeSymbol) => direction * compareNames(a, b);

  const { sortValueOf } = columns[sortKey];
  const valueOf = (pair: ExchangeSymbol) => {
    // Numeric strings are converted here. Missing values become NaN, and like infinite ones they
    // end up as undefined.
    const value = Number(sortValueOf(pair, order) ?? Number.NaN);
    return Number.isFinite(value) ? value : undefined;
  };
  // Many coins are listed at the same time: sort these by their price change.
  const tieBreak =
    sortKey === SymbolSortKey.onlineAt
      ? getSymbolsCompareFn({ sortKey: SymbolSortKey.changed, sortMethod: SortMethod.desc, tickerMap })
      : () => 0;
  return (a: ExchangeSymbol, b: ExchangeSymbol): number => {
    const [first, second] = [valueOf(a), valueOf(b)];
    // Two unknown values are also equal here, so they reach the tie-break too.
    if (first === second) return tieBreak(a, b);
    // `direction` is left out on purpose: if only `a` is unknown, the result is 1 - 0 = 1, which
    // puts it last in either direction.
    if (first === undefined || second === undefined)
      return Number(first === undefined) - Number(second === undefined);
    return direction * (first - second);
  };
};
