// Spare: the list of favourite meme coins that `SnarlowManager` changes. No page uses it at present.

import { useEffect, useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { SnarlowUtils } from '@/market/meme/SnarlowUtils';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { favouritesRefresh$, memeFavourites } from './memeFavourites';

const useMemeFavourites = memeFavourites.use;

export const refreshMemeCollectList = () => favouritesRefresh$.next();

const isVisible = (symbol: ExchangeSymbol | undefined, containsUsStock: boolean) =>
  symbol !== undefined &&
  (SnarlowUtils.isSnarlow(symbol) || (containsUsStock && USStocksTokenUtils.isUSStocksTokenSpot(symbol)));

interface Options {
  /** Reloads the favourites each time it becomes true. */
  isActive: boolean;
  /** Shows cached favourites while loading. */
  initByCache?: boolean;
  containsUsStock?: boolean;
}

/** The user's favourite meme coins that are currently traded, newest first. */
export const useMemeCollectList = ({ isActive, initByCache = true, containsUsStock = false }: Options) => {
  const favourites = useMemeFavourites();
  const { symbolMap } = useSymbolAll();
  // The first list is the cached one. Without `initByCache`, it stays hidden until the loaded list replaces it.
  const [hiddenList] = useState(initByCache ? undefined : favourites);
  useEffect(() => {
    if (isActive) refreshMemeCollectList();
  }, [isActive]);

  const visible = favourites === hiddenList ? [] : favourites;
  const data = visible.filter(({ base, quote }) =>
    isVisible(symbolMap.get(`${base}/${quote}`), containsUsStock),
  );
  return {
    // Constant: cached favourites are shown while loading, and after a failure.
    state: { isInited: true, loading: false, error: undefined, data },
    refresh: refreshMemeCollectList,
  };
};
