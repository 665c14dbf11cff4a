import { useEffect, useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolSortKey } from '@/market/selection/sorting';
import { isRecent } from '@/network/clock/isRecent';
import type { ListSorting } from './listSorting';
import { useSortedPairs } from './useSortedPairs';
import { useTickerSnapshot } from './useTickerSnapshot';

const readablePeriod = 10_000;

const follow = (period: number, update: (change: (last: number) => number) => void) => {
  const turn = () => update((last) => (isRecent(last, period) ? last : Date.now()));
  turn();
  const timer = setInterval(turn, period);
  return () => clearInterval(timer);
};

/** Another number after each period: often enough for an order to be true, and seldom enough to tap a row in peace. */
const useTurn = (isActive: boolean, period: number): number => {
  const [turn, update] = useState(() => Date.now());
  useEffect(() => (isActive ? follow(period, update) : undefined), [isActive, period]);
  return turn;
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
 * The pairs of a list in an order that stays true, and their funding rates where the list shows them. Before the first
 * prices there is no order.
 */
export const useSortedList = ({ symbols, sorting, focused, period = readablePeriod }: Question) => {
  const { key, method, dynamicSortKey } = sorting;
  const turn = useTurn(focused, period);
  const tickerMap = useTickerSnapshot({ symbols, key: `${key} ${method} ${turn}`, isActive: focused });
  const showsRates = focused && dynamicSortKey === SymbolSortKey.fundingFee;
  return { ...useSortedPairs(symbols, sorting, tickerMap, { showsRates }), hasPrices: tickerMap.size > 0 };
};
