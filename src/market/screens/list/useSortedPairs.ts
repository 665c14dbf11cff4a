import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Sorting, SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import type { Ticker } from '@/market/ticker/Ticker';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { getSymbolsCompareFn } from './getSymbolsCompareFn';
import { useShownFundingRates } from './useShownFundingRates';

interface Options {
  showsRates?: boolean;
  /** What all pieces of a pair's coin are worth. */
  marketCaps?: ReadonlyMap<string, number | undefined>;
}

/** Pairs in the order that is asked for, and their funding rates: as a rule, while these decide it. */
export const useSortedPairs = (
  pairs: readonly ExchangeSymbol[],
  { key, method }: Sorting<SymbolSortKey>,
  tickerMap: ReadonlyMap<string, Ticker>,
  { marketCaps, ...options }: Options = {},
) => {
  const showsRates = options.showsRates ?? key === SymbolSortKey.fundingFee;
  const futuresIndexMap = useShownFundingRates(pairs, showsRates);
  const order = { sortKey: key, sortMethod: method, tickerMap, futuresIndexMap, marketCaps };
  const symbols = method === SortMethod.unknown ? pairs : pairs.toSorted(getSymbolsCompareFn(order));
  /** Nothing where rows tell something else. */
  const rateOf = ({ symbol, symbolType }: ExchangeSymbol): number | 'unknown' | undefined =>
    showsRates && symbolType === ExchangeSymbolType.future_perpetual
      ? (futuresIndexMap.get(symbol) ?? 'unknown')
      : undefined;
  return { symbols, futuresIndexMap, rateOf };
};
