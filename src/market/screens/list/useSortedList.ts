import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import { useTickerSnapshot } from '../search/coins/useTickerSnapshot';
import { getSymbolsCompareFn } from './getSymbolsCompareFn';
import type { ListSorting } from './listSorting';
import { useShownFundingRates } from './useShownFundingRates';
import { useTurn } from './useTurn';

interface Question {
  symbols: readonly ExchangeSymbol[];
  sorting: ListSorting;
  /** Nothing changes while the list can't be seen. */
  focused: boolean;
}

/** The pairs of a list in its order, and their funding rates where the list shows them. */
export const useSortedList = ({ symbols, sorting, focused }: Question) => {
  const { key, method, dynamicSortKey } = sorting;
  const turn = useTurn(focused);
  const tickerMap = useTickerSnapshot({ symbols, key: `${key} ${method} ${turn}`, isActive: focused });
  const futuresIndexMap = useShownFundingRates(
    symbols,
    focused && dynamicSortKey === SymbolSortKey.fundingFee,
  );
  const order = { sortKey: key, sortMethod: method, tickerMap, futuresIndexMap };
  const sorted = method === SortMethod.unknown ? symbols : symbols.toSorted(getSymbolsCompareFn(order));
  return { sorted, futuresIndexMap };
};
