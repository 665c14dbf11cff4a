import type { Ticker } from './Ticker';

/**
 * The tickers of one market by symbol, as they stood at one moment. All maps of a market share the places of its
 * symbols, which only grow: so a copy costs a plain list, whatever the size of the market.
 */
export class TickerMap implements ReadonlyMap<string, Ticker> {
  constructor(
    protected readonly places: Map<string, number>,
    protected readonly tickers: Ticker[],
  ) {}

  get size() {
    return this.tickers.length;
  }
  get(symbol: string): Ticker | undefined {
    const place = this.places.get(symbol);
    return place === undefined ? undefined : this.tickers[place];
  }
  has(symbol: string) {
    return this.get(symbol) !== undefined;
  }
  forEach(tell: (ticker: Ticker, symbol: string, map: ReadonlyMap<string, Ticker>) => void) {
    for (const ticker of this.tickers) tell(ticker, ticker.symbol, this);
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
