import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import type { Ticker } from '@/market/ticker/Ticker';
import { shownPair } from '@/market/views/pair/shownCoins';

interface Order {
  sortKey: SymbolSortKey;
  sortMethod: SortMethod;
  tickerMap?: ReadonlyMap<string, Ticker>;
  /** Funding rates, as they are shown. */
  futuresIndexMap?: ReadonlyMap<string, number>;
  /** What all pieces of the coins are worth. */
  marketCaps?: ReadonlyMap<string, number | undefined>;
  /** Which price counts. */
  priceKey?: 'latest' | 'fiat';
}

type Figure = number | string | undefined;

/** What was traded in dollars: pairs of different quote coins can't be compared otherwise. */
const dollarVolume = (symbol: ExchangeSymbol, { quoteVol, latest, fiat }: Ticker) =>
  SymbolUtils.isFuturesCMSymbol(symbol) ? quoteVol : (Number(quoteVol) * fiat) / latest;

const compareNames = (a: ExchangeSymbol, b: ExchangeSymbol) => {
  const [first, second] = [shownPair(a), shownPair(b)];
  if (first === second) return 0;
  return first < second ? -1 : 1;
};

/** Compares two pairs by what a column shows. Pairs for which it is not known come last, however the list is sorted. */
export const getSymbolsCompareFn = (order: Order): ((a: ExchangeSymbol, b: ExchangeSymbol) => number) => {
  const { sortKey, sortMethod, tickerMap, futuresIndexMap, marketCaps, priceKey = 'latest' } = order;
  const direction = sortMethod === SortMethod.desc ? -1 : 1;
  if (sortKey === SymbolSortKey.pair)
    return (a: ExchangeSymbol, b: ExchangeSymbol) => direction * compareNames(a, b);

  const readTicker: Partial<Record<SymbolSortKey, (ticker: Ticker, symbol: ExchangeSymbol) => Figure>> = {
    price: (ticker) => ticker[priceKey],
    changed: (ticker) => ticker.changePercent,
    vol: (ticker, symbol) => dollarVolume(symbol, ticker),
    baseVol: (ticker) => ticker.baseVol,
    quoteVol: (ticker) => ticker.quoteVol,
  };
  const read = (symbol: ExchangeSymbol): Figure => {
    if (sortKey === SymbolSortKey.fundingFee) return futuresIndexMap?.get(symbol.symbol);
    if (sortKey === SymbolSortKey.marketCap) return marketCaps?.get(symbol.symbol);
    if (sortKey === SymbolSortKey.onlineAt) return symbol.online_at;
    const ticker = tickerMap?.get(symbol.symbol);
    return ticker && readTicker[sortKey]?.(ticker, symbol);
  };
  const valueOf = (symbol: ExchangeSymbol) => {
    const value = Number(read(symbol) ?? Number.NaN);
    return Number.isFinite(value) ? value : undefined;
  };
  // Whole groups of coins are listed at the same moment: the one that has risen most comes first.
  const tieBreak =
    sortKey === SymbolSortKey.onlineAt
      ? getSymbolsCompareFn({ sortKey: SymbolSortKey.changed, sortMethod: SortMethod.desc, tickerMap })
      : () => 0;
  return (a: ExchangeSymbol, b: ExchangeSymbol): number => {
    const [first, second] = [valueOf(a), valueOf(b)];
    if (first === second) return tieBreak(a, b);
    if (first === undefined || second === undefined)
      return Number(first === undefined) - Number(second === undefined);
    return direction * (first - second);
  };
};
