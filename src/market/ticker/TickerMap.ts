import type { Ticker } from './Ticker';

/**
 * Snapshot of the tickers of one exchange by symbol. Only the subclass `ExchangeTickers` adds tickers. All snapshots share its map
 * from symbols to indexes, which only grows, so that copying them is fast.
 */
export class TickerMap implements ReadonlyMap<string, Ticker> {
  constructor(
    protected readonly indexBySymbol: Map<string, number>,
    protected readonly tickers: Ticker[],
  ) {}

  get size() {
    return this.tickers.length;
  }
  get(symbol: string): Ticker | undefined {
    const index = this.indexBySymbol.get(symbol);
    return index === undefined ? undefined : this.tickers[index];
  }
  // Not `indexBySymbol.has`: the shared index also contains symbols that were added after this snapshot.
  has(symbol: string) {
    return this.get(symbol) !== undefined;
  }
  forEach(callback: (ticker: Ticker, symbol: string, map: ReadonlyMap<string, Ticker>) => void) {
    for (const ticker of this.tickers) callback(ticker, ticker.symbol, this);
  }
  keys() {
    return this.tickers.map(({ symbol }) => symbol).values();
  }
  values() {
    return this.tickers.values();
  }
  entries() {
    return this.tickers.map((ticker): [string, Ticker] => [ticker.symbol, ticker]).values();
  }
  [Symbol.iterator]() {
    return this.entries();
  }
}
