import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { extractAllPairs } from './pairEntries';
import { noStrategies, startStrategySearch } from './startStrategySearch';

/** Suggested grid bots for the pairs that a search has found. */
export const useGridStrategySearch = (symbols: readonly ExchangeSymbol[]) => {
  const [search, setSearch] = useState(noStrategies);
  const [attempt, setAttempt] = useState(0);
  const currentSearch = useRef<ReturnType<typeof startStrategySearch>>(undefined);
  // `_key` is unused: it only makes `key` a dependency of the effect.
  const start = useEffectEvent((_key: string) => startStrategySearch(extractAllPairs(symbols), setSearch));
  // Compare by content: the list is a new object after each price update.
  const key = `${symbols.map(({ symbol }) => symbol).join()} ${attempt}`;
  useEffect(() => {
    const newSearch = start(key);
    currentSearch.current = newSearch;
    return newSearch.stop;
  }, [key]);
  const { error, ...state } = search;
  return {
    ...state,
    loadMore: () => currentSearch.current?.loadMore(),
    strategyFailure: error === undefined ? undefined : { error, onRetry: () => setAttempt(attempt + 1) },
  };
};
