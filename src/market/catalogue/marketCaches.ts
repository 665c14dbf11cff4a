import { defer, type Observable, of } from 'rxjs';
import type { MarketRecord } from './MarketRecord';
import { getFutureMarkets, getMemeMarkets, getSpotMarkets } from './marketRequests';

const createMarketCache = (request: () => Observable<MarketRecord[]>) => {
  let cached: readonly MarketRecord[] = [];
  const bySymbol = new Map<string, MarketRecord>();
  return {
    /** Records that have left the list can still be found by their key, as open orders may refer to them. */
    updateMemoryCache: (list: readonly MarketRecord[]) => {
      cached = list;
      for (const record of list) bySymbol.set(record.symbol, record);
    },
    getExchangeSymbol: (symbol: string) => bySymbol.get(symbol),
    /** `refresh` requests the list from the server. The caller then stores it with `updateMemoryCache`. */
    getExchangeSymbols: (refresh = false): Observable<readonly MarketRecord[]> =>
      refresh ? defer(request) : defer(() => of(cached)),
  };
};

export type MarketCache = ReturnType<typeof createMarketCache>;

/** The last market lists, in memory. */
export const SpotCacheManage = createMarketCache(getSpotMarkets);
export const FutureCacheManage = createMarketCache(getFutureMarkets);
export const MemeCacheManage = createMarketCache(getMemeMarkets);
