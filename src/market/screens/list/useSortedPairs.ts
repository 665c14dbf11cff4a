import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Sorting, SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import type { Ticker } from '@/market/ticker/Ticker';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { getSymbolsCompareFn } from './getSymbolsCompareFn';
import { useDisplayedFundingRates } from './useDisplayedFundingRates';

interface Options {
  hasRates?: boolean;
  /** Market capitalization of the pairs' coins. */
  marketCaps?: ReadonlyMap<string, number | undefined>;
}

/** Sorts pairs, and loads their funding rates. By default, it does the latter only when sorting by them. */
export const useSortedPairs = (
  pairs: readonly ExchangeSymbol[],
  { key, method }: Sorting<SymbolSortKey>,
  tickerMap: ReadonlyMap<string, Ticker>,
  { marketCaps, ...options }: Options = {},
) => {
  const hasRates = options.hasRates ?? key === SymbolSortKey.fundingFee;
  const futuresIndexMap = useDisplayedFundingRates(pairs, hasRates);
  const order = { sortKey: key, sortMethod: method, tickerMap, futuresIndexMap, marketCaps };
  const symbols = method === SortMethod.unknown ? pairs : pairs.toSorted(getSymbolsCompareFn(order));
  /** Undefined if rows don't show funding rates. */
  const rateOf = ({ symbol, symbolType }: ExchangeSymbol): number | 'unknown' | undefined =>
    hasRates && symbolType === ExchangeSymbolType.future_perpetual
      ? (futuresIndexMap.get(symbol) ?? 'unknown')
      : undefined;
  return { symbols, futuresIndexMap, rateOf };
};
