import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolSortKey } from '@/market/selection/sorting';
import { useSortedPairs } from './useSortedPairs';
import { useTickerSnapshot } from '../search/coins/useTickerSnapshot';
import type { ListSorting } from './listSorting';
import { useTurn } from './useTurn';

interface Question {
  symbols: readonly ExchangeSymbol[];
  sorting: ListSorting;
  /** Nothing changes while the list can't be seen. */
  focused: boolean;
}

/** The pairs of a list in an order that stays true, and their funding rates where the list shows them. */
export const useSortedList = ({ symbols, sorting, focused }: Question) => {
  const { key, method, dynamicSortKey } = sorting;
  const turn = useTurn(focused);
  const tickerMap = useTickerSnapshot({ symbols, key: `${key} ${method} ${turn}`, isActive: focused });
  return useSortedPairs(symbols, sorting, tickerMap, focused && dynamicSortKey === SymbolSortKey.fundingFee);
};
