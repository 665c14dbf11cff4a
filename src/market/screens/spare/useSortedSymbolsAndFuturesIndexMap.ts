// Spare: for pages that need the order of a sorted list outside of that list. No page does at present.

import { useEffect, useEffectEvent } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSortedPairs } from '@/market/screens/list/useSortedPairs';
import { type PageOptions, type PickerMarket, usePagePairs } from '@/market/screens/picker/list/usePagePairs';
import type { Sorting, SymbolSortKey } from '@/market/selection/sorting';
import type { Ticker } from '@/market/ticker/Ticker';

/** Sorted pairs of a page, and their funding rates as `futuresIndexMap`. Calls `onChange` when the order changes. */
export const useSortedSymbolsAndFuturesIndexMap = (
  pageKey: string,
  sorting: Sorting<SymbolSortKey>,
  kind: PickerMarket,
  onChange: (symbols: readonly ExchangeSymbol[]) => void,
  tickerMap: ReadonlyMap<string, Ticker>,
  options: PageOptions = {},
) => {
  const sorted = useSortedPairs(usePagePairs(pageKey, kind, options), sorting, tickerMap);
  // The parameter is unused: it makes `order` a dependency of the effect.
  const notify = useEffectEvent((_order: string) => onChange(sorted.symbols));
  const order = sorted.symbols.map(({ symbol }) => symbol).join();
  useEffect(() => notify(order), [order]);
  return sorted;
};
