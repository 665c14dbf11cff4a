import { catchError, EMPTY, filter, map, merge, mergeMap, type Observable } from 'rxjs';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { QuotationSocketManagerTAG } from '@/market/quotation/jsonDeserializer';
import { PerfReport } from '@/market/quotation/platform/PerfReport';
import type { SendOnChannel } from '@/market/quotation/SendOnChannel';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { SubsPairMgr } from '@/market/quotation/SubsPairMgr';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { LogLevel } from '@/network/log/LogLevel';
import { toText } from '@/network/values';
import { ReceivedTickers } from './ReceivedTickers';
import { getSymbolKey, type TickerPair } from './symbolKey';
import { isWireTicker, type Ticker, type TickerItem, type WireTicker } from './Ticker';
import type { TickerMap } from './TickerMap';
import { TickerSampler } from './TickerSampler';

/** Number of spot pairs above which requesting all pairs of the exchange is faster. */
const maxSinglePairs = 200;

/**
 * Live tickers of a quotation socket. All subscribers share one cache and one subscription. The two versions of the socket differ
 * in the format of subscriptions, and in whether the server or the app calculates the daily change.
 *
 * There are four ways to read tickers:
 * - `tickersOf` and `collector` of `ReceivedTickers` return those that have already arrived.
 * - `getTickerObservable…` subscribes, and emits the tickers on each push.
 * - `follow` and `followAllPairs` keep them up to date, and only call a listener.
 * - `sample` requests them once.
 */
export abstract class TickerWebsocket extends ReceivedTickers {
  readonly tickerPairPoolMgr: SubsPairMgr<TickerItem>;
  /** Requests many tickers once, for callers that don't need each change. The responses arrive as ordinary pushes. */
  private readonly sampler: TickerSampler;

  constructor(send: SendOnChannel) {
    super();
    this.tickerPairPoolMgr = new SubsPairMgr<TickerItem>(SubscribeEventType.ticker, send, {
      keyOf: ({ market = getDefaultExchange(), base, quote }) =>
        base ? `${market}/${base}/${quote}` : market,
      combine: (items) => this.toRequestedItems(items),
    });
    this.sampler = new TickerSampler(this.tickerPairPoolMgr, () =>
      this.pickExchanges([getDefaultExchange()]),
    );
  }

  // Differences between the two versions of the socket

  /** Converts the subscribed items into those to send. */
  protected abstract toRequestedItems(items: TickerItem[]): TickerItem[];
  protected abstract itemOf(pair: TickerPair): TickerItem;
  /** Subscription items for all pairs of an exchange. */
  protected abstract allPairItems(exchange: string): TickerItem[];
  protected abstract parse(wire: WireTicker): Ticker;

  // Items to subscribe to

  /** Subscription items for some pairs. Leaves out pairs without a coin, which would select all pairs. */
  pickSymbols = (pairs: readonly TickerPair[]): TickerItem[] =>
    pairs.filter(({ base, quote }) => base && quote).map((pair) => this.itemOf(pair));

  /** Subscription items for all pairs of some exchanges. */
  pickExchanges = (exchanges: readonly string[]): TickerItem[] =>
    exchanges.flatMap((exchange) => this.allPairItems(exchange));

  // Incoming tickers

  /** Called for each push of the server. Adds its tickers to the cache, and notifies subscribers once. */
  handleTickerData(data: unknown) {
    if (!Array.isArray(data) || data.length === 0) return;
    for (const wire of data) {
      if (!isWireTicker(wire)) continue;
      const ticker = this.parse(wire);
      this.tickersOf({ market: ticker.exchange ?? '' }).set(ticker);
      PerfReport({ name: 'receiveTicker', params: { symbol: ticker.symbol } });
    }
    this.dataCache.emit();
    // Responses to the sampler's requests arrive here, too. It recognises them by their number of tickers.
    this.sampler.onPush(data.length);
  }

  // Observables of tickers

  /** Emits the pair's ticker on each push. */
  getTickerObservableByPair(market: string | undefined, base: string, quote: string): Observable<Ticker> {
    const pair = { market, base, quote };
    const symbol = getSymbolKey(pair);
    const tickers = this.tickersOf(pair);
    return this.read(this.pickSymbols([pair]), () => tickers.get(symbol)).pipe(
      filter((ticker) => ticker !== undefined),
      catchError(() => EMPTY),
    );
  }

  /** Emits the known tickers of some pairs on each push. */
  getTickerObservableBatch(pairs: readonly TickerPair[]): Observable<Ticker[]> {
    const collect = this.collector(pairs);
    return this.read(this.pickSymbols(pairs), () => [...collect().values()]).pipe(
      filter((tickers) => tickers.length > 0),
      this.logErrors('getTickerObservableBatch error '),
    );
  }

  /** Emits the known tickers of some pairs by symbol on each push. */
  getTickerObservableBatchMap(pairs: readonly TickerPair[]): Observable<Map<string, Ticker>> {
    return this.read(this.pickSymbols(pairs), this.collector(pairs)).pipe(
      this.logErrors('getTickerObservableBatchMap error '),
    );
  }

  /** Emits the tickers of each exchange, one after the other, on each push. */
  getTickerObservableByExs(exchanges: readonly string[] = [getDefaultExchange()]): Observable<TickerMap> {
    return this.read(this.pickExchanges(exchanges), () =>
      exchanges.flatMap((exchange) => {
        const tickers = this.dataCache.of(exchange);
        return tickers.size ? [tickers.copy()] : [];
      }),
    ).pipe(
      mergeMap((maps) => maps),
      this.logErrors(`getTickerObservableByExs ${JSON.stringify(exchanges)} error `),
    );
  }

  /** Emits the tickers of one exchange on each push, by default of the app's own one. */
  getTickerObservableByEx = (exchange?: string) =>
    this.getTickerObservableByExs(exchange === undefined ? undefined : [exchange]);
  /** Older name of `getTickerObservableByEx`. */
  getTickerObservable = this.getTickerObservableByEx;

  // Listeners, which read the tickers themselves

  /** Subscribes to some pairs, and calls `listener` on each change. The socket waits for `listener`, so it must be fast. */
  follow(pairs: readonly TickerPair[], listener: () => void): () => void {
    const unsubscribes = pairs.map((pair) => this.tickersOf(pair).follow(listener, getSymbolKey(pair)));
    return this.subscribeTo(this.pickSymbols(pairs), unsubscribes);
  }

  /** Calls `listener` on each change of any pair of the exchange. Requests all pairs every few seconds. */
  followAllPairs(listener: () => void): () => void {
    const stop = this.tickersOf().follow(listener);
    const subscription = this.sampler.watchAllPairs().subscribe();
    return () => {
      subscription.unsubscribe();
      stop();
    };
  }

  /**
   * Requests the prices of a list once, for sorting it. Calls `listener` when they have arrived; for long lists up to twice, as
   * spot pairs and perpetuals are then requested separately.
   */
  sample(pairs: readonly TickerPair[], listener: () => void): () => void {
    const perpetuals = pairs.filter(({ base }) => base.endsWith('.PERP'));
    const hasManySpotPairs = pairs.length - perpetuals.length > maxSinglePairs;
    // The response for all pairs can lack perpetuals.
    const singlePairs = hasManySpotPairs ? perpetuals : pairs;
    const responses = merge(
      hasManySpotPairs ? this.sampler.requestAllPairs() : EMPTY,
      singlePairs.length ? this.sampler.requestTickers(this.pickSymbols(singlePairs)) : EMPTY,
    ).subscribe(listener);
    return () => responses.unsubscribe();
  }

  // Helpers

  private subscribeTo(items: TickerItem[], unsubscribes: (() => void)[]) {
    this.tickerPairPoolMgr.add(items);
    return () => {
      this.tickerPairPoolMgr.remove(items);
      for (const stop of unsubscribes) stop();
    };
  }

  /** Keeps the items subscribed while the result has subscribers, and emits `select()` on each push. */
  private read<T>(items: TickerItem[], select: () => T): Observable<T> {
    return this.tickerPairPoolMgr.subscribeDuring(items, this.dataCache.getSubject().pipe(map(select)));
  }

  private logErrors<T>(text: string) {
    return catchError<T, Observable<never>>((error) => {
      getTradeDependencyInstance().log(
        LogLevel.LEVEL_ERROR,
        QuotationSocketManagerTAG,
        `${text}${toText(error)}`,
      );
      return EMPTY;
    });
  }
}
