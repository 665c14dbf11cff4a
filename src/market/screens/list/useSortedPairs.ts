import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Sorting, SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import type { Ticker } from '@/market/ticker/Ticker';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { getSymbolsCompareFn } from './getSymbolsCompareFn';
import { useDisplayedFundingRates } from './useDisplayedFundingRates';

interface Options {
  /** Loads funding rates. By default, only when sorting by them. */
  hasRates?: boolean;
  /** Market capitalization of the pairs' coins, by pair. */
  marketCaps?: ReadonlyMap<string, number | undefined>;
}

/** Sorts pairs, and loads their funding rates if needed. */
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
  /** Funding rate to display: "unknown" if it is missing, undefined for spot pairs and if rates aren't loaded. */
  const rateOf = ({ symbol, symbolType }: ExchangeSymbol): number | 'unknown' | undefined =>
    hasRates && symbolType === ExchangeSymbolType.future_perpetual
      ? (futuresIndexMap.get(symbol) ?? 'unknown')
      : undefined;
  return { symbols, futuresIndexMap, rateOf };
};
