import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { extractAllPairs } from './pairEntries';
import { noStrategies, startStrategySearch } from './startStrategySearch';

/** The grid bots that the exchange suggests for the pairs that a search has found. */
export const useGridStrategySearch = (symbols: readonly ExchangeSymbol[]) => {
  const [search, setSearch] = useState(noStrategies);
  const running = useRef<ReturnType<typeof startStrategySearch>>(undefined);
  const start = useEffectEvent((_pairs: string) => startStrategySearch(extractAllPairs(symbols), setSearch));
  // A list that was only built anew, as with each ticker that becomes known, is no new question.
  const pairs = symbols.map(({ symbol }) => symbol).join();
  useEffect(() => {
    const started = start(pairs);
    running.current = started;
    return started.stop;
  }, [pairs]);
  return { ...search, loadMore: () => running.current?.loadMore() };
};
