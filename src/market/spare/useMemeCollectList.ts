import { useEffect, useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { SnarlowUtils } from '@/market/meme/SnarlowUtils';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { favouritesRefresh$, memeFavourites } from './memeFavourites';

// Spare: see `SnarlowManager`.

const useMemeFavourites = memeFavourites.use;

export const refreshMemeCollectList = () => favouritesRefresh$.next();

const isShown = (symbol: ExchangeSymbol | undefined, containsUsStock: boolean) =>
  symbol !== undefined &&
  (SnarlowUtils.isSnarlow(symbol) || (containsUsStock && USStocksTokenUtils.isUSStocksTokenSpot(symbol)));

interface Options {
  /** Each time this becomes true, the favourites are asked for anew. */
  isActive: boolean;
  /** Shows what is known already, while a fresh list is on its way. */
  initByCache?: boolean;
  containsUsStock?: boolean;
}

/** The user's favourite meme coins that are traded now, the newest first. */
export const useMemeCollectList = ({ isActive, initByCache = true, containsUsStock = false }: Options) => {
  const favourites = useMemeFavourites();
  const { symbolMap } = useSymbolAll();
  const [hidden] = useState(initByCache ? undefined : favourites);
  useEffect(() => {
    if (isActive) refreshMemeCollectList();
  }, [isActive]);

  const known = favourites === hidden ? [] : favourites;
  const data = known.filter(({ base, quote }) => isShown(symbolMap.get(`${base}/${quote}`), containsUsStock));
  return {
    state: { isInited: true, loading: false, error: undefined, data },
    refresh: refreshMemeCollectList,
  };
};
