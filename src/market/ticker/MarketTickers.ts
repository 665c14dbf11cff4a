import type { Ticker } from './Ticker';
import { TickerMap } from './TickerMap';

type Listener = () => void;

const wholeMarket = '';

const figures = [
  'latest',
  'fiat',
  'changePercent',
  'high',
  'low',
  'baseVol',
  'quoteVol',
  'ntChangePercent',
  'tzChangePercent',
  'isStored',
] as const;

/** The live tickers of one market: changed in place, and followed by symbol. */
export class MarketTickers extends TickerMap {
  private readonly listeners = new Map<string, Set<Listener>>();
  private lastCopy?: TickerMap;

  constructor() {
    super(new Map(), []);
  }

  /** The server also sends what has not changed. Such a record stays the same object, and nobody is told. */
  set(ticker: Ticker) {
    const { symbol } = ticker;
    const place = this.places.get(symbol);
    const last = place === undefined ? undefined : this.tickers[place];
    // A missing figure is not a number, and so not even equal to itself.
    if (last && figures.every((figure) => Object.is(last[figure], ticker[figure]))) return;
    if (place === undefined) this.places.set(symbol, this.tickers.length);
    this.tickers[place ?? this.tickers.length] = ticker;
    this.lastCopy = undefined;
    this.tell(symbol);
    this.tell(wholeMarket);
  }

  /** The market as it is now. All who ask between two changes get the same map. */
  copy(): TickerMap {
    this.lastCopy ??= new TickerMap(this.places, this.tickers.slice());
    return this.lastCopy;
  }

  /** Calls back at each change of a symbol, or of any when none is named, in the midst of a push: be quick. */
  follow(listener: Listener, symbol = wholeMarket): () => void {
    const listeners = this.listeners.get(symbol) ?? new Set();
    // A function of its own for each call: the set would keep the same listener only once, and lose it with the first one that
    // leaves.
    const follower = () => listener();
    this.listeners.set(symbol, listeners.add(follower));
    return () => {
      listeners.delete(follower);
      if (listeners.size === 0 && this.listeners.get(symbol) === listeners) this.listeners.delete(symbol);
    };
  }

  private tell(symbol: string) {
    const listeners = this.listeners.get(symbol);
    if (listeners) for (const listener of listeners) listener();
  }
}
