import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Sorting, SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import type { Ticker } from '@/market/ticker/Ticker';
import { getSymbolsCompareFn } from './getSymbolsCompareFn';
import { useShownFundingRates } from './useShownFundingRates';

/** Pairs in the order that is asked for, and their funding rates: as a rule, while these decide it. */
export const useSortedPairs = (
  pairs: readonly ExchangeSymbol[],
  { key, method }: Sorting<SymbolSortKey>,
  tickerMap: ReadonlyMap<string, Ticker>,
  showsRates = key === SymbolSortKey.fundingFee,
) => {
  const futuresIndexMap = useShownFundingRates(pairs, showsRates);
  const order = { sortKey: key, sortMethod: method, tickerMap, futuresIndexMap };
  const symbols = method === SortMethod.unknown ? pairs : pairs.toSorted(getSymbolsCompareFn(order));
  return { symbols, futuresIndexMap };
};
