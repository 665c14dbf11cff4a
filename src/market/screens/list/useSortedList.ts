import { useEffect, useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolSortKey } from '@/market/selection/sorting';
import { isRecent } from '@/network/clock/isRecent';
import type { ListSorting } from './listSorting';
import { useSortedPairs } from './useSortedPairs';
import { useTickerSnapshot } from './useTickerSnapshot';

/** Often enough for an order to be true, and seldom enough to tap a row in peace. */
const usualPeriod = 10_000;

/** When the list was last put in order: again after each period, and at once for who comes back after a longer time. */
const useSortingTime = (isSeen: boolean, period: number): number => {
  const [sortedAt, setSortedAt] = useState(() => Date.now());
  useEffect(() => {
    if (!isSeen) return undefined;
    const sortIfDue = () => setSortedAt((last) => (isRecent(last, period) ? last : Date.now()));
    sortIfDue();
    const timer = setInterval(sortIfDue, period);
    return () => clearInterval(timer);
  }, [isSeen, period]);
  return sortedAt;
};

interface Question {
  symbols: readonly ExchangeSymbol[];
  sorting: ListSorting;
  /** Nothing changes while the list can't be seen. */
  focused: boolean;
  /** For how many milliseconds an order stays. Each time, the prices of all pairs are sent. */
  period?: number;
}

/**
 * The pairs of a list, sorted by their prices of a moment ago, and their funding rates where the list shows them. Before the
 * first prices there is no order.
 */
export const useSortedList = ({ symbols, sorting, focused, period = usualPeriod }: Question) => {
  const { key, method, dynamicSortKey } = sorting;
  const sortedAt = useSortingTime(focused, period);
  // Another key takes the prices anew.
  const tickerMap = useTickerSnapshot({
    symbols,
    key: `${key} ${method} ${sortedAt}`,
    isActive: focused,
  });
  const showsRates = focused && dynamicSortKey === SymbolSortKey.fundingFee;
  return { ...useSortedPairs(symbols, sorting, tickerMap, { showsRates }), hasPrices: tickerMap.size > 0 };
};
