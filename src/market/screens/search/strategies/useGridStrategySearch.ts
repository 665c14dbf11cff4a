import { useEffect, useRef, useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { extractAllPairs } from './pairEntries';
import { noStrategies, startStrategySearch } from './startStrategySearch';

/** The grid bots that the exchange suggests for the pairs that a search has found. */
export const useGridStrategySearch = (symbols: readonly ExchangeSymbol[]) => {
  const [search, setSearch] = useState(noStrategies);
  const running = useRef<ReturnType<typeof startStrategySearch>>(undefined);
  useEffect(() => {
    const started = startStrategySearch(extractAllPairs(symbols), setSearch);
    running.current = started;
    return started.stop;
  }, [symbols]);
  return { ...search, loadMore: () => running.current?.loadMore() };
};
