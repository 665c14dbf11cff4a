import type { Ticker } from './Ticker';
import { TickerMap } from './TickerMap';

type Listener = () => void;

const allSymbols = '';

/** Updates that change none of these fields are ignored. Add new fields of `Ticker` that change with the price. */
const comparedFields = [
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

/** Live tickers of one exchange. Updated in place, with subscriptions by symbol. */
export class ExchangeTickers extends TickerMap {
  private readonly listeners = new Map<string, Set<Listener>>();
  private lastCopy?: TickerMap;

  constructor() {
    super(new Map(), []);
  }

  /** Stores a ticker and notifies listeners. Ignores unchanged ones, which the server also sends. */
  set(ticker: Ticker) {
    const { symbol } = ticker;
    const index = this.indexBySymbol.get(symbol);
    const last = index === undefined ? undefined : this.tickers[index];
    // `Object.is`, as missing values are `NaN`, which does not equal itself.
    if (last && comparedFields.every((field) => Object.is(last[field], ticker[field]))) return;
    if (index === undefined) this.indexBySymbol.set(symbol, this.tickers.length);
    this.tickers[index ?? this.tickers.length] = ticker;
    this.lastCopy = undefined;
    this.notify(symbol);
    this.notify(allSymbols);
  }

  /** Returns a snapshot, the same one until a ticker changes. Snapshots share `indexBySymbol`, see `TickerMap`. */
  copy(): TickerMap {
    this.lastCopy ??= new TickerMap(this.indexBySymbol, this.tickers.slice());
    return this.lastCopy;
  }

  /** Calls `listener` on each change of a symbol, or of any if none is given. Runs during a push, so it must be fast. */
  follow(listener: Listener, symbol = allSymbols): () => void {
    const listeners = this.listeners.get(symbol) ?? new Set();
    // Wrapped, as the set would store a listener only once, and remove it with its first unsubscription.
    const wrappedListener = () => listener();
    this.listeners.set(symbol, listeners.add(wrappedListener));
    return () => {
      listeners.delete(wrappedListener);
      if (listeners.size === 0 && this.listeners.get(symbol) === listeners) this.listeners.delete(symbol);
    };
  }

  private notify(symbol: string) {
    const listeners = this.listeners.get(symbol);
    if (listeners) for (const listener of listeners) listener();
  }
}
