import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { extractAllPairs } from './pairEntries';
import { noStrategies, startStrategySearch } from './startStrategySearch';

/** Suggested grid bots for the pairs that a search has found. */
export const useGridStrategySearch = (symbols: readonly ExchangeSymbol[]) => {
  const [search, setSearch] = useState(noStrategies);
  const currentSearch = useRef<ReturnType<typeof startStrategySearch>>(undefined);
  // `_pairs` is unused: it only makes `pairs` a dependency of the effect.
  const start = useEffectEvent((_pairs: string) => startStrategySearch(extractAllPairs(symbols), setSearch));
  // Compare by content: the list is a new object after each price update.
  const pairs = symbols.map(({ symbol }) => symbol).join();
  useEffect(() => {
    const newSearch = start(pairs);
    currentSearch.current = newSearch;
    return newSearch.stop;
  }, [pairs]);
  return { ...search, loadMore: () => currentSearch.current?.loadMore() };
};
