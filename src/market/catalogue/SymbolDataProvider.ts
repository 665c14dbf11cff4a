import { BehaviorSubject, combineLatest, map } from 'rxjs';
import { ExchangeSymbolType } from '@/network/edition/edition';
import type { ExchangeSymbol } from './ExchangeSymbol';
import {
  EmptyExchangeSymbolData,
  EmptyExchangeSymbolDataItem,
  type ExchangeSymbolData,
  type ExchangeSymbolDataItem,
} from './ExchangeSymbolData';
import { FutureCacheManage, MemeCacheManage, SpotCacheManage } from './marketCaches';
import { MarketSymbolProvider } from './MarketSymbolProvider';
import { futureSymbolFormatter, spotSymbolFormatter } from './SymbolFormatter';

const spot = new MarketSymbolProvider({
  cacheKey: 'catalogue_spot',
  symbolType: ExchangeSymbolType.spot,
  cache: SpotCacheManage,
  formatter: spotSymbolFormatter,
});
const meme = new MarketSymbolProvider({
  cacheKey: 'catalogue_meme',
  symbolType: ExchangeSymbolType.spot,
  cache: MemeCacheManage,
  formatter: spotSymbolFormatter,
});
const futures = new MarketSymbolProvider({
  cacheKey: 'catalogue_futures',
  symbolType: ExchangeSymbolType.future_perpetual,
  cache: FutureCacheManage,
  formatter: futureSymbolFormatter,
});

const data$ = new BehaviorSubject(EmptyExchangeSymbolData);

/** Replaces the placeholder of a market that isn't loaded yet by `emptyMarket`, which has the market's type. */
const withType = (market: ExchangeSymbolDataItem, emptyMarket: ExchangeSymbolDataItem) =>
  market === EmptyExchangeSymbolDataItem ? emptyMarket : market;

type Markets = [spot: ExchangeSymbolDataItem, meme: ExchangeSymbolDataItem, futures: ExchangeSymbolDataItem];

const joinMarkets = (markets: Markets): ExchangeSymbolData => {
  const [spotMarket, memeMarket, futuresMarket] = markets;
  const symbolMap = new Map<string, ExchangeSymbol>();
  // If two markets list the same pair, the first market wins.
  for (const { symbols } of markets)
    for (const symbol of symbols) if (!symbolMap.has(symbol.symbol)) symbolMap.set(symbol.symbol, symbol);
  const { spotSymbolData, memeSymbolData, futurePSymbolData } = EmptyExchangeSymbolData;
  return {
    allSymbols: [...symbolMap.values()],
    spotSymbolData: withType(spotMarket, spotSymbolData),
    memeSymbolData: withType(memeMarket, memeSymbolData),
    futurePSymbolData: withType(futuresMarket, futurePSymbolData),
    symbolMap,
  };
};

const coinNames = new WeakMap<ExchangeSymbolData, Map<string, string>>();

/** Display names of all coins in a catalogue, collected on first use. */
const coinNamesIn = (data: ExchangeSymbolData) => {
  const cachedNames = coinNames.get(data);
  if (cachedNames) return cachedNames;
  const names = new Map<string, string>();
  for (const { base, quote, baseDisplay, quoteDisplay, isSpot } of data.allSymbols) {
    if (quoteDisplay) names.set(quote, quoteDisplay);
    // The base of a perpetual ends in ".PERP".
    if (isSpot) names.set(base, baseDisplay);
  }
  coinNames.set(data, names);
  return names;
};

/** Gives access to all pairs of the exchange. */
export const SymbolDataProvider = {
  /** The current catalogue. Emits on each change. */
  data$,

  /** Loads the catalogue and refreshes it regularly. Call it only once. */
  init: () => {
    const providers = [spot, meme, futures];
    // Stored lists first, then those of the servers.
    for (const provider of providers) provider.init().subscribe();
    combineLatest([spot.subject, meme.subject, futures.subject])
      .pipe(map(joinMarkets))
      .subscribe((data) => data$.next(data));
    for (const provider of providers) provider.register().subscribe();
  },

  /** Finds a pair by its key, or by base and quote. Undefined if the catalogue lacks it. */
  getSymbol: (keyOrBase: string, quote?: string): ExchangeSymbol | undefined =>
    data$.value.symbolMap.get(quote === undefined ? keyOrBase : `${keyOrBase}/${quote}`),

  /** Display name of a coin. */
  getCoinDisplay: (coin: string): string => coinNamesIn(data$.value).get(coin) ?? coin,
};
