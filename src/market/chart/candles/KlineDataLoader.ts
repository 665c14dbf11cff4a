import { map, type Observable, type Subscription } from 'rxjs';
import { getMaxTimeRange, getTimeSpan, type IntervalCodes } from '@/market/chart/klineInterval';
import { now } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { LogLevel } from '@/network/log/LogLevel';
import { toText } from '@/network/values';
import type { Candle, KlineData } from './Candle';
import type { CandleFeed } from './CandleFeed';
import { DisplayedCandles, type KlineView } from './DisplayedCandles';
import { GapDetector } from './GapDetector';
import { mergeKlineData } from './mergeKlineData';
import { processKlineData } from './processKlineData';
import { QuotationService } from './QuotationService';

/** Selects the candles of a chart. */
export interface KlineSource {
  /** Id of the exchange, such as "velkor.v2". */
  exchange: string;
  base: string;
  quote: string;
  interval: IntervalCodes;
  /** Shows 1 ÷ price, for coin-margined pairs. */
  isInverted: boolean;
  /** Decimals of inverted prices. */
  precision: number;
  /** The first request covers a longer time range. */
  needLargeValue: boolean;
  /** Source of candles that the exchange's own servers don't provide. Undefined for all others. */
  feed?: CandleFeed;
}

/** Called with the time range of each request, so that the page can load orders and other data for it. */
export type OnRequestData = (request: {
  start: number;
  end: number;
  interval: IntervalCodes;
  /** The range belongs to a newly opened chart: discard the data loaded so far. */
  cleanData: boolean;
}) => void;

interface LoadStatus {
  loading: boolean;
  /** Whether older candles are loading. */
  moreLoading: boolean;
  /** The pair has no candles. */
  isEmpty: boolean;
  loadError?: unknown;
}

const idle: LoadStatus = { loading: false, moreLoading: false, isEmpty: false };
/** Minimum milliseconds between two requests for older candles. */
const loadMoreDelay = 300;

/**
 * Loads the candles of one chart:
 * - `open` loads the visible ones, or takes them from the cache.
 * - `loadMore` loads older ones as the user scrolls back.
 * - `receive` adds live ones. If some were missed before it, such as while the app was suspended, `closeGap` loads these first.
 */
export class KlineDataLoader {
  /** Whether the chart is on screen. Hidden charts don't load older candles. */
  isActive = true;
  onRequestData?: OnRequestData;

  private readonly cache = new Map<string, KlineData>();
  private status = idle;
  private readonly listeners = new Set<() => void>();
  private source?: KlineSource;
  /** All candles of `source` that are loaded. */
  private current?: KlineData;
  private readonly displayed = new DisplayedCandles();
  private readonly gaps = new GapDetector();
  private firstLoad?: Subscription;
  private moreLoad?: Subscription;
  private catchUpLoad?: Subscription;
  private moreLoadedAt = 0;

  constructor(private readonly tag = 'VelkorKlineView') {}

  getStatus = () => this.status;
  /** Calls `listener` when the status changes. */
  subscribe = (listener: () => void) => {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  };
  private setStatus(status: LoadStatus) {
    this.status = status;
    for (const listener of this.listeners) listener();
  }

  /** Sets or replaces the view, and fills it with the candles loaded so far. */
  setView(view: KlineView | undefined) {
    this.displayed.setView(view, this.current);
  }

  /** Shows the candles of a source. Returns a function that stops loading. */
  open(source: KlineSource) {
    this.close();
    this.source = source;
    this.current = undefined;
    this.gaps.restart();
    this.setStatus({ ...idle, loading: true });
    this.displayed.clear();
    const cached = this.cache.get(this.cacheKey);
    const isRecent = cached && now() - lastTime(cached) <= getMaxTimeRange(source.interval);
    if (isRecent) this.showCached(cached);
    else this.loadFirst();
    return () => this.close();
  }

  /** Retries after a failed request. */
  reload() {
    if (this.source) this.open(this.source);
  }

  private close() {
    for (const load of [this.firstLoad, this.moreLoad, this.catchUpLoad]) load?.unsubscribe();
    this.moreLoad = undefined;
    this.catchUpLoad = undefined;
  }

  private loadFirst() {
    const { source } = this;
    if (!source) return;
    const { interval, needLargeValue } = source;
    const end = now();
    const start = end - getMaxTimeRange(interval, needLargeValue);
    this.log(`load kline start ${start} ${end}`);
    this.firstLoad = this.request(source, start, end).subscribe({
      next: (loaded) => {
        this.log(`load kline success, count: ${loaded.data.length}`);
        this.save(loaded);
        this.gaps.setLoadedUntil(end);
        this.gaps.setNewestUpdatedAt(end);
        this.displayed.show(loaded);
        this.setStatus({ ...idle, isEmpty: !loaded.data.length });
      },
      error: (loadError: unknown) => {
        this.log(`load kline error ${toText(loadError)}`, LogLevel.LEVEL_ERROR);
        this.setStatus({ ...idle, loadError });
      },
    });
    this.onRequestData?.({ start, end, interval, cleanData: true });
  }

  private showCached(cached: KlineData) {
    const { source } = this;
    if (!source) return;
    const { interval, needLargeValue } = source;
    this.log('load kline use cache data');
    this.current = cached;
    this.displayed.show(cached);
    this.setStatus(idle);
    const end = now();
    const start = firstTime(cached);
    this.onRequestData?.({ start, end, interval, cleanData: true });
    this.catchUp(end);
    const freshStart = end - getMaxTimeRange(interval, needLargeValue);
    // The cached range can be much shorter than that of a first request.
    if (start > freshStart + 10 * getTimeSpan(interval)) this.loadMore();
  }

  /** Loads older candles. Called when the user reaches the oldest one. */
  loadMore() {
    const { current, source } = this;
    const isTooSoon = Date.now() - this.moreLoadedAt < loadMoreDelay;
    const canLoadNow = this.isActive && !this.moreLoad && !isTooSoon;
    if (!canLoadNow || !source || !current?.hasMore || !current.data.length) {
      this.log('load more skip');
      return;
    }
    const { interval } = source;
    const end = firstTime(current) - getTimeSpan(interval);
    const start = end - getMaxTimeRange(interval);
    this.log(`load more start ${start} ${end}`);
    this.setStatus({ ...this.status, moreLoading: true });
    const finishLoading = () => {
      this.moreLoad = undefined;
      this.setStatus({ ...this.status, moreLoading: false });
    };
    this.moreLoad = this.request(source, start, end).subscribe({
      next: (page) => {
        finishLoading();
        this.moreLoadedAt = Date.now();
        this.addOlderPage(page);
      },
      error: (error: unknown) => {
        finishLoading();
        this.log(`load more error ${toText(error)}`, LogLevel.LEVEL_ERROR);
      },
    });
    this.onRequestData?.({ start, end, interval, cleanData: false });
  }

  private addOlderPage(page: KlineData) {
    const { current, source } = this;
    // The base coin isn't compared, as `KlineData` lacks it. `close` has cancelled the requests of other sources anyway.
    const isOtherSource = current?.quote !== source?.quote || current?.interval.ws !== source?.interval.ws;
    if (!current || isOtherSource) {
      this.log('load more result ignored');
      return;
    }
    if (!current.data.length || !page.data.length) {
      this.log('load more result ignored');
      // An empty page means that the pair wasn't traded before: `hasMore` prevents further requests.
      this.save({ ...current, hasMore: page.hasMore });
      return;
    }
    if (firstTime(page) > firstTime(current)) {
      this.log(`load more result ignored by time ${firstTime(page)} ${firstTime(current)}`);
      return;
    }
    this.log(`load more success, count: ${page.data.length}`);
    this.save(mergeKlineData(current, page));
    this.displayed.addOlder(page);
  }

  /** Adds a live candle. If candles are missing before it, because the app was suspended or the pair is new, loads them. */
  receive(candle: Candle) {
    const { current, source } = this;
    if (!source || !current || this.catchUpLoad) return;
    const hasGap = this.gaps.hasGapBefore(candle, current.data, source.interval);
    if (hasGap && this.gaps.canCloseGap()) {
      this.closeGap(source, Math.max(candle.time, now()));
      return;
    }
    const [displayedCandle] = processKlineData([candle], source.isInverted, source.precision);
    if (!displayedCandle || !this.displayed.canPush(displayedCandle)) return;
    this.displayed.push(displayedCandle);
    // Not saved after a gap, so that the next live candle requests the missing ones again.
    if (hasGap) return;
    this.save(mergeKlineData(current, { ...current, data: [displayedCandle] }));
    this.gaps.setNewestUpdatedAt(now());
  }

  private closeGap(source: KlineSource, end: number) {
    if (!this.current) return;
    const start = lastTime(this.current);
    // One request doesn't cover the gap: loads the chart anew. Without the delay, each live candle would do so again if the server
    // has no recent candles.
    if (end - start > getMaxTimeRange(source.interval)) {
      this.gaps.delayNextAttempt();
      this.open(source);
      return;
    }
    this.catchUp(end);
    this.onRequestData?.({ start, end, interval: source.interval, cleanData: false });
  }

  /** Loads the candles from the last known one on. That one is included, as it may have been unfinished. */
  private catchUp(end: number) {
    const { current, source } = this;
    if (!source || !current?.data.length) return;
    this.catchUpLoad = this.request(source, lastTime(current), end).subscribe({
      next: (page) => {
        this.catchUpLoad = undefined;
        this.gaps.setLoadedUntil(end);
        if (!page.data.length || !this.current) return;
        const merged = mergeKlineData(this.current, page);
        this.save(merged);
        this.gaps.setNewestUpdatedAt(now());
        this.displayed.addNewest(page.data, merged);
      },
      error: (error: unknown) => {
        this.catchUpLoad = undefined;
        this.gaps.delayNextAttempt();
        this.log(`load kline error ${toText(error)}`, LogLevel.LEVEL_ERROR);
      },
    });
  }

  private request(source: KlineSource, start: number, end: number): Observable<KlineData> {
    const { exchange, base, quote, interval, isInverted, precision, feed } = source;
    // The last argument includes the current candle.
    const response = feed
      ? feed.load({ interval, start, end })
      : QuotationService.getKlineData({ exchange, base, quote, interval, start, end }, true);
    return response.pipe(
      map((loaded) => ({ ...loaded, data: processKlineData(loaded.data, isInverted, precision) })),
    );
  }

  private save(data: KlineData) {
    this.current = data;
    this.cache.set(this.cacheKey, data);
  }

  private get cacheKey() {
    if (!this.source) return '';
    const { exchange, base, quote, interval, isInverted, precision } = this.source;
    // Inverted prices are cached after rounding. `feed` isn't part of the key, as it follows from the pair and the interval.
    return [exchange, base, quote, interval.rest, ...(isInverted ? [precision] : [])].join('_');
  }

  private log(message: string, level = LogLevel.LEVEL_INFO) {
    getTradeDependencyInstance().log(level, this.tag, `${this.cacheKey} ${message}`);
  }
}

const firstTime = ({ data }: KlineData) => data[0]?.time ?? 0;
const lastTime = ({ data }: KlineData) => data.at(-1)?.time ?? 0;
