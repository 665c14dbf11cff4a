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

const knownOr = (empty: ExchangeSymbolDataItem, item: ExchangeSymbolDataItem) =>
  item === EmptyExchangeSymbolDataItem ? empty : item;

const join = (parts: ExchangeSymbolDataItem[]): ExchangeSymbolData => {
  const [spotPart, memePart, futuresPart] = parts;
  const symbolMap = new Map<string, ExchangeSymbol>();
  // A pair that is listed twice belongs to the market that comes first.
  for (const { symbols } of parts)
    for (const symbol of symbols) if (!symbolMap.has(symbol.symbol)) symbolMap.set(symbol.symbol, symbol);
  const { spotSymbolData, memeSymbolData, futurePSymbolData } = EmptyExchangeSymbolData;
  return {
    allSymbols: [...symbolMap.values()],
    spotSymbolData: knownOr(spotSymbolData, spotPart ?? spotSymbolData),
    memeSymbolData: knownOr(memeSymbolData, memePart ?? memeSymbolData),
    futurePSymbolData: knownOr(futurePSymbolData, futuresPart ?? futurePSymbolData),
    symbolMap,
  };
};

const coinNames = new WeakMap<ExchangeSymbolData, Map<string, string>>();

/** The names of all coins, read from the pairs of a catalogue when the first name is asked for. */
const namesIn = (data: ExchangeSymbolData) => {
  const known = coinNames.get(data);
  if (known) return known;
  const names = new Map<string, string>();
  for (const { base, quote, baseDisplay, quoteDisplay, isSpot } of data.allSymbols) {
    if (quoteDisplay) names.set(quote, quoteDisplay);
    if (isSpot) names.set(base, baseDisplay);
  }
  coinNames.set(data, names);
  return names;
};

/** Knows every pair of the exchange's own markets. */
export const SymbolDataProvider = {
  /** The catalogue now, and each time it changes. */
  data$,

  /** Starts the catalogue, once in a run. */
  init: () => {
    const providers = [spot, meme, futures];
    for (const provider of providers) provider.init().subscribe();
    combineLatest(providers.map(({ subject }) => subject))
      .pipe(map(join))
      .subscribe((data) => data$.next(data));
    for (const provider of providers) provider.register().subscribe();
  },

  /** A pair by its key, or by its base and quote; nothing when the catalogue does not know it. */
  getSymbol: (keyOrBase: string, quote?: string): ExchangeSymbol | undefined =>
    data$.value.symbolMap.get(quote === undefined ? keyOrBase : `${keyOrBase}/${quote}`),

  /** The name of a coin as users know it. */
  getCoinDisplay: (coin: string): string => namesIn(data$.value).get(coin) ?? coin,
};
