import { catchError, EMPTY, filter, map, merge, mergeMap, type Observable } from 'rxjs';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { QuotationSocketManagerTAG } from '@/market/quotation/jsonDeserializer';
import { PerfReport } from '@/market/quotation/platform/PerfReport';
import { SafeJSON } from '@/market/quotation/platform/SafeJSON';
import type { SendOnChannel } from '@/market/quotation/SendOnChannel';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { SubsPairMgr } from '@/market/quotation/SubsPairMgr';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { LogLevel } from '@/network/log/LogLevel';
import { isRecord, toText } from '@/network/values';
import { getSymbolKey, type TickerPair } from './symbolKey';
import { isWireTicker, type Ticker, type TickerItem, type WireTicker } from './Ticker';
import { TickerCache } from './TickerCache';
import type { TickerMap } from './TickerMap';
import { TickerSampler } from './TickerSampler';

/** More spot pairs than these cost less when the whole market is asked for. */
const longList = 200;

const log = (level: LogLevel, text: string) =>
  getTradeDependencyInstance().log(level, QuotationSocketManagerTAG, text);

/** JSON makes null of a figure that was missing, and it would pass for a price of 0: such a ticker waits for the server. */
const isStoredTicker = (value: unknown): value is Ticker =>
  isRecord(value) && typeof value.symbol === 'string' && !Object.values(value).includes(null);

/**
 * The live tickers of a quotation socket: one cache and one subscription for all who read them. The two generations of
 * the socket differ in what they are asked for, and in who works out the change of a day.
 */
export abstract class TickerWebsocket {
  readonly dataCache = new TickerCache();
  readonly tickerPairPoolMgr: SubsPairMgr<TickerItem>;
  private readonly sampler: TickerSampler;

  constructor(send: SendOnChannel) {
    this.tickerPairPoolMgr = new SubsPairMgr<TickerItem>(SubscribeEventType.ticker, send, {
      keyOf: ({ market = getDefaultExchange(), base, quote }) =>
        base ? `${market}/${base}/${quote}` : market,
      combine: (items) => this.prepare(items),
    });
    this.sampler = new TickerSampler(this.tickerPairPoolMgr, () => this.pickMarkets([getDefaultExchange()]));
  }

  /** Makes what is wanted ready to be sent. */
  protected abstract prepare(items: TickerItem[]): TickerItem[];
  /** The market whose tickers hold a pair's here. */
  protected abstract marketOf(pair: Partial<TickerPair>): string;
  protected abstract itemOf(pair: TickerPair): TickerItem;
  protected abstract wholeMarketItems(market: string): TickerItem[];
  protected abstract parse(wire: WireTicker): Ticker;
  protected abstract store(text: string): void;
  abstract initTickerCache(): void | Promise<void>;

  /** The live tickers among which a pair's stands; without a pair those of the own spot market. */
  tickersOf = (pair: Partial<TickerPair> = {}) => this.dataCache.of(this.marketOf(pair));

  /** Reads the known tickers of some pairs, by symbol and in the order of the pairs. */
  collector = (pairs: readonly TickerPair[]): (() => Map<string, Ticker>) => {
    const places = pairs.map((pair) => ({ symbol: getSymbolKey(pair), tickers: this.tickersOf(pair) }));
    return () => {
      const found = new Map<string, Ticker>();
      for (const { symbol, tickers } of places) {
        const ticker = tickers.get(symbol);
        if (ticker) found.set(symbol, ticker);
      }
      return found;
    };
  };

  /** What the server is asked for on behalf of some pairs. A pair without a coin would stand for the whole market. */
  pickSymbols = (pairs: readonly TickerPair[]): TickerItem[] =>
    pairs.filter(({ base, quote }) => base && quote).map((pair) => this.itemOf(pair));

  /** What the server is asked for on behalf of a whole market. */
  pickMarkets = (markets: readonly string[]): TickerItem[] =>
    markets.flatMap((market) => this.wholeMarketItems(market));

  /** Takes in a push, and tells of it once. */
  handleTickerData(data: unknown) {
    if (!Array.isArray(data) || data.length === 0) return;
    for (const wire of data) {
      if (!isWireTicker(wire)) continue;
      const ticker = this.parse(wire);
      this.tickersOf({ market: ticker.exchange ?? '' }).set(ticker);
      PerfReport({ name: 'receiveTicker', params: { symbol: ticker.symbol } });
    }
    this.dataCache.emit();
    this.sampler.onPush(data.length);
  }

  /** The pair's ticker, at each push. */
  getTickerObservableByPair(market: string | undefined, base: string, quote: string): Observable<Ticker> {
    const pair = { market, base, quote };
    const symbol = getSymbolKey(pair);
    const tickers = this.tickersOf(pair);
    return this.read(this.pickSymbols([pair]), () => tickers.get(symbol)).pipe(
      filter((ticker) => ticker !== undefined),
      catchError(() => EMPTY),
    );
  }

  /** The known tickers of some pairs, at each push. */
  getTickerObservableBatch(pairs: readonly TickerPair[]): Observable<Ticker[]> {
    const collect = this.collector(pairs);
    return this.read(this.pickSymbols(pairs), () => [...collect().values()]).pipe(
      filter((tickers) => tickers.length > 0),
      this.logErrors('getTickerObservableBatch error '),
    );
  }

  /** The known tickers of some pairs by symbol, at each push. */
  getTickerObservableBatchMap(pairs: readonly TickerPair[]): Observable<Map<string, Ticker>> {
    return this.read(this.pickSymbols(pairs), this.collector(pairs)).pipe(
      this.logErrors('getTickerObservableBatchMap error '),
    );
  }

  /** All tickers of each market in turn, at each push. */
  getTickerObservableByExs(markets: readonly string[] = [getDefaultExchange()]): Observable<TickerMap> {
    return this.read(this.pickMarkets(markets), () =>
      markets.flatMap((market) => {
        const tickers = this.dataCache.of(market);
        return tickers.size ? [tickers.copy()] : [];
      }),
    ).pipe(
      mergeMap((maps) => maps),
      this.logErrors(`getTickerObservableByExs ${JSON.stringify(markets)} error `),
    );
  }

  getTickerObservableByEx = (market?: string) =>
    this.getTickerObservableByExs(market === undefined ? undefined : [market]);
  getTickerObservable = this.getTickerObservableByEx;

  /** Calls back at each change of some pairs, in the midst of a push, and has the server send them until then. */
  follow(pairs: readonly TickerPair[], listener: () => void): () => void {
    const leaves = pairs.map((pair) => this.tickersOf(pair).follow(listener, getSymbolKey(pair)));
    return this.want(this.pickSymbols(pairs), leaves);
  }

  /** Calls back at each change in the own market, all of which is sent once in some seconds until then. */
  followMarket(listener: () => void): () => void {
    const leave = this.tickersOf().follow(listener);
    const watch = this.sampler.watchMarket().subscribe();
    return () => {
      watch.unsubscribe();
      leave();
    };
  }

  /** Has the server send the prices of a list once, to sort it by, and calls back when they are there. */
  sample(pairs: readonly TickerPair[], listener: () => void): () => void {
    const spot = pairs.filter(({ base }) => !base.endsWith('.PERP'));
    const isLong = spot.length > longList;
    const named = isLong ? pairs.filter(({ base }) => base.endsWith('.PERP')) : pairs;
    const answers = merge(
      isLong ? this.sampler.askMarket() : EMPTY,
      named.length ? this.sampler.ask(this.pickSymbols(named)) : EMPTY,
    ).subscribe(listener);
    return () => answers.unsubscribe();
  }

  onAppPause = () => this.recordTickerMap();

  /** Keeps the tickers for the next start. */
  recordTickerMap() {
    const tickers = [...this.dataCache.getData().values()].flatMap((market) => [...market.values()]);
    if (tickers.length) this.store(SafeJSON.stringify(tickers));
  }

  initTickerCachePrepare(isSkipped?: boolean) {
    if (!isSkipped) void this.initTickerCache();
  }

  /** Shows the tickers of the last run until newer ones arrive: what was pushed in this run is newer. */
  protected restore(text: string | null | undefined) {
    const stored = SafeJSON.parse<unknown>(text, undefined);
    const tickers = Array.isArray(stored) ? stored.filter(isStoredTicker) : [];
    if (tickers.length === 0) return;
    for (const ticker of tickers) {
      const market = this.tickersOf({ market: ticker.exchange });
      if (!market.has(ticker.symbol)) market.set({ ...ticker, isStored: true });
    }
    this.dataCache.emit();
    PerfReport({ name: 'tickerInitByCache' });
    log(LogLevel.LEVEL_INFO, `init ticker cache ${Date.now()}`);
  }

  private want(items: TickerItem[], leaves: (() => void)[]) {
    this.tickerPairPoolMgr.add(items);
    return () => {
      this.tickerPairPoolMgr.remove(items);
      for (const leave of leaves) leave();
    };
  }

  private read<T>(items: TickerItem[], take: () => T): Observable<T> {
    return this.tickerPairPoolMgr.during(items, this.dataCache.getSubject().pipe(map(take)));
  }

  private logErrors<T>(text: string) {
    return catchError<T, Observable<never>>((error) => {
      log(LogLevel.LEVEL_ERROR, `${text}${toText(error)}`);
      return EMPTY;
    });
  }
}
