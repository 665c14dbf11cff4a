import { useEffect, useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolSortKey } from '@/market/selection/sorting';
import { isRecent } from '@/network/clock/isRecent';
import type { ListSorting } from './listSorting';
import { useSortedPairs } from './useSortedPairs';
import { useTickerSnapshot } from './useTickerSnapshot';

/** Milliseconds. Sorting more often would move rows while the user tries to tap them. */
const defaultPeriod = 10_000;

/** Time of the last sorting. Updates after each period while visible, and immediately if it was hidden for longer. */
const useSortingTime = (isVisible: boolean, period: number): number => {
  const [sortedAt, setSortedAt] = useState(() => Date.now());
  useEffect(() => {
    if (!isVisible) return undefined;
    const sortIfDue = () => setSortedAt((last) => (isRecent(last, period) ? last : Date.now()));
    sortIfDue();
    const timer = setInterval(sortIfDue, period);
    return () => clearInterval(timer);
  }, [isVisible, period]);
  return sortedAt;
};

interface Options {
  symbols: readonly ExchangeSymbol[];
  sorting: ListSorting;
  /** Whether the list is visible. If not, its order is kept. */
  focused: boolean;
  /** Milliseconds between two sortings. Each one requires the prices of all pairs. */
  period?: number;
}

/** Sorts a list by recent prices, and loads funding rates if the list shows them. Unsorted until the first prices arrive. */
export const useSortedList = ({ symbols, sorting, focused, period = defaultPeriod }: Options) => {
  const { key, method, dynamicSortKey } = sorting;
  const sortedAt = useSortingTime(focused, period);
  // A changed key takes a new snapshot of the prices.
  const tickerMap = useTickerSnapshot({
    symbols,
    key: `${key} ${method} ${sortedAt}`,
    isActive: focused,
  });
  // `dynamicSortKey` is the content of the last column, whatever the list is sorted by.
  const hasRates = focused && dynamicSortKey === SymbolSortKey.fundingFee;
  return { ...useSortedPairs(symbols, sorting, tickerMap, { hasRates }), hasPrices: tickerMap.size > 0 };
};
