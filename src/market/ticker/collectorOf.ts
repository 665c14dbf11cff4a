import { getSymbolKey, type TickerPair } from './symbolKey';
import type { Ticker } from './Ticker';
import type { TickerMap } from './TickerMap';

/** Reads the known tickers of some pairs, by symbol and in the order of the pairs. */
export const collectorOf = (
  pairs: readonly TickerPair[],
  tickersOf: (pair: TickerPair) => TickerMap,
): (() => Map<string, Ticker>) => {
  const places = pairs.map((pair) => ({ symbol: getSymbolKey(pair), tickers: tickersOf(pair) }));
  return () => {
    const found = new Map<string, Ticker>();
    for (const { symbol, tickers } of places) {
      const ticker = tickers.get(symbol);
      if (ticker) found.set(symbol, ticker);
    }
    return found;
  };
};
