import { defer, type Observable, of } from 'rxjs';
import { getFutureMarkets, getMemeMarkets, getSpotMarkets } from './marketLists';
import type { MarketRecord } from './MarketRecord';

const createMarketCache = (request: () => Observable<MarketRecord[]>) => {
  let cached: readonly MarketRecord[] = [];
  const bySymbol = new Map<string, MarketRecord>();
  return {
    /** A record that has left the list can still be found by its key: open orders may name it. */
    updateMemoryCache: (list: readonly MarketRecord[]) => {
      cached = list;
      for (const record of list) bySymbol.set(record.symbol, record);
    },
    getExchangeSymbol: (symbol: string) => bySymbol.get(symbol),
    /** Asks the server with `refresh`, which leaves the cache as it is; else gives the cached list. */
    getExchangeSymbols: (refresh = false): Observable<readonly MarketRecord[]> =>
      refresh ? defer(request) : defer(() => of(cached)),
  };
};

export type MarketCache = ReturnType<typeof createMarketCache>;

/** The market lists as they last came, for the whole run. */
export const SpotCacheManage = createMarketCache(getSpotMarkets);
export const FutureCacheManage = createMarketCache(getFutureMarkets);
export const MemeCacheManage = createMarketCache(getMemeMarkets);
