import { QuotationSocketManagerTAG } from '@/market/quotation/jsonDeserializer';
import { PerfReport } from '@/market/quotation/platform/PerfReport';
import { SafeJSON } from '@/market/quotation/platform/SafeJSON';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { LogLevel } from '@/network/log/LogLevel';
import { isRecord } from '@/network/values';
import { getSymbolKey, type TickerPair } from './symbolKey';
import type { Ticker } from './Ticker';
import { TickerCache } from './TickerCache';

/** Rejects stored tickers with missing values: JSON turned `NaN` into `null`, which would be read as a price of 0. */
const isStoredTicker = (value: unknown): value is Ticker =>
  isRecord(value) && typeof value.symbol === 'string' && !Object.values(value).includes(null);

/**
 * The tickers that a socket has received. They are also stored on the device: after its next start, the app shows them until the
 * first push arrives.
 */
export abstract class ReceivedTickers {
  readonly dataCache = new TickerCache();

  /** Id of the exchange under which a pair's ticker is stored. */
  protected abstract exchangeOf(pair: Partial<TickerPair>): string;
  /** Stores tickers as JSON, which `initTickerCache` loads at the next start. */
  protected abstract store(text: string): void;
  abstract initTickerCache(): void | Promise<void>;

  /** Tickers of the exchange to which a pair belongs. Defaults to the app's own exchange. */
  tickersOf = (pair: Partial<TickerPair> = {}) => this.dataCache.of(this.exchangeOf(pair));

  /** Returns a function that reads the known tickers of some pairs, by symbol and in the order of the pairs. */
  collector = (pairs: readonly TickerPair[]): (() => Map<string, Ticker>) => {
    const locations = pairs.map((pair) => ({ symbol: getSymbolKey(pair), tickers: this.tickersOf(pair) }));
    return () => {
      const found = new Map<string, Ticker>();
      for (const { symbol, tickers } of locations) {
        const ticker = tickers.get(symbol);
        if (ticker) found.set(symbol, ticker);
      }
      return found;
    };
  };

  onAppPause = () => this.recordTickerMap();

  /** Stores the tickers for the next start of the app. */
  recordTickerMap() {
    const tickers = [...this.dataCache.getData().values()].flatMap((exchange) => [...exchange.values()]);
    if (tickers.length) this.store(SafeJSON.stringify(tickers));
  }

  /** Loads stored tickers when the app starts, unless `isSkipped` is true. */
  initTickerCachePrepare(isSkipped?: boolean) {
    if (!isSkipped) void this.initTickerCache();
  }

  /** Loads stored tickers. Doesn't replace tickers that have already arrived. */
  protected restore(text: string | null | undefined) {
    const stored = SafeJSON.parse<unknown>(text, undefined);
    const tickers = Array.isArray(stored) ? stored.filter(isStoredTicker) : [];
    if (tickers.length === 0) return;
    for (const ticker of tickers) {
      const knownTickers = this.tickersOf({ market: ticker.exchange });
      if (!knownTickers.has(ticker.symbol)) knownTickers.set({ ...ticker, isStored: true });
    }
    this.dataCache.emit();
    PerfReport({ name: 'tickerInitByCache' });
    getTradeDependencyInstance().log(
      LogLevel.LEVEL_INFO,
      QuotationSocketManagerTAG,
      `init ticker cache ${Date.now()}`,
    );
  }
}
