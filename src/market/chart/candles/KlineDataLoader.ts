import { map, type Observable, type Subscription } from 'rxjs';
import { getMaxTimeRange, getTimeSpan, type KlineInterval } from '@/market/chart/klineInterval';
import { now } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { LogLevel } from '@/network/log/LogLevel';
import { toText } from '@/network/values';
import type { Candle, KlineData } from './Candle';
import type { CandleFeed } from './CandleFeed';
import { mergeKlineData } from './mergeKlineData';
import { processKlineData } from './processKlineData';
import { QuotationService } from './QuotationService';

/** The candles that a chart shows. */
export interface KlineSource {
  /** The market's id. */
  exchange: string;
  base: string;
  quote: string;
  interval: KlineInterval;
  /** Shows 1 ÷ the price, for coin-margined pairs. */
  isInverted: boolean;
  precision: number;
  /** The first load reaches further back. */
  needLargeValue: boolean;
  /** Brings the candles; the exchange does when left out. */
  feed?: CandleFeed;
}

/** The drawn chart. It joins what it gets to what it has. */
export interface KlineView {
  update: (data: KlineData) => void;
  clearData: () => void;
  /** The newest candle, or a newer one. */
  push: (candle: Candle) => void;
}

/** Tells the chart's owner which stretch of time is being loaded, so that it can load what belongs to it. */
export type OnRequestData = (request: {
  start: number;
  end: number;
  interval: KlineInterval;
  cleanData: boolean;
}) => void;

interface LoadStatus {
  loading: boolean;
  moreLoading: boolean;
  /** The pair has no candles. */
  isEmpty: boolean;
  loadError?: unknown;
}

const idle: LoadStatus = { loading: false, moreLoading: false, isEmpty: false };
const loadMoreGap = 300;
/** Between two tries to close a gap. */
const catchUpGap = 10_000;
/** The stream does not tell how a candle ended: one that was last heard of earlier before its end is loaded again. */
const lateEnd = 5000;
/** So few candles are handed to the chart one by one, which leaves the user's place in it as it is. */
const fewCandles = 5;

/** Loads the candles of one chart: what it shows first, and older ones when the user scrolls to them. */
export class KlineDataLoader {
  isActive = true;
  onRequestData?: OnRequestData;

  private readonly cache = new Map<string, KlineData>();
  private status = idle;
  private readonly listeners = new Set<() => void>();
  private view?: KlineView;
  private source?: KlineSource;
  private current?: KlineData;
  private firstLoad?: Subscription;
  private moreLoad?: Subscription;
  private catchUpLoad?: Subscription;
  private moreLoadedAt = 0;
  private triedToCatchUpAt = 0;
  /** What is missing before this time was never traded. */
  private loadedUntil = 0;
  /** When the newest known candle was last brought up to date. */
  private heardAt = 0;
  /** When the newest candle on screen began. */
  private shownUntil = 0;

  constructor(private readonly tag = 'VelkorKlineView') {}

  getStatus = () => this.status;
  /** Tells when the status has changed. */
  subscribe = (listener: () => void) => {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  };
  private setStatus(status: LoadStatus) {
    this.status = status;
    for (const listener of this.listeners) listener();
  }

  /** A chart takes the place of the one before, or comes back after its page was loaded anew. */
  setView(view: KlineView | undefined) {
    this.view = view;
    if (!view || !this.current) return;
    view.clearData();
    this.show(this.current);
  }

  /** Shows the candles of a source, and gives the way to stop loading them. */
  open(source: KlineSource) {
    this.close();
    this.source = source;
    this.current = undefined;
    this.loadedUntil = 0;
    this.heardAt = 0;
    this.setStatus({ ...idle, loading: true });
    this.view?.clearData();
    const cached = this.cache.get(this.cacheKey);
    const isRecent = cached && now() - lastTime(cached) <= getMaxTimeRange(source.interval);
    if (isRecent) this.readCache(cached);
    else this.loadFirst();
    return () => this.close();
  }

  /** Tries again after a failure. */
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
      next: (answer) => {
        this.log(`load kline success, count: ${answer.data.length}`);
        this.keep(answer);
        this.loadedUntil = end;
        this.heardAt = end;
        this.show(answer);
        this.setStatus({ ...idle, isEmpty: !answer.data.length });
      },
      error: (loadError: unknown) => {
        this.log(`load kline error ${toText(loadError)}`, LogLevel.LEVEL_ERROR);
        this.setStatus({ ...idle, loadError });
      },
    });
    this.onRequestData?.({ start, end, interval, cleanData: true });
  }

  private readCache(cached: KlineData) {
    const { source } = this;
    if (!source) return;
    const { interval, needLargeValue } = source;
    this.log('load kline use cache data');
    this.current = cached;
    this.show(cached);
    this.setStatus(idle);
    const end = now();
    const start = firstTime(cached);
    this.onRequestData?.({ start, end, interval, cleanData: true });
    this.catchUp(end);
    const freshStart = end - getMaxTimeRange(interval, needLargeValue);
    if (start > freshStart + 10 * getTimeSpan(interval)) this.loadMore();
  }

  /** The user has reached the oldest candle. */
  loadMore() {
    const { current, source } = this;
    const isTooSoon = Date.now() - this.moreLoadedAt < loadMoreGap;
    if (
      !this.isActive ||
      this.moreLoad ||
      isTooSoon ||
      !source ||
      !current?.hasMore ||
      !current.data.length
    ) {
      this.log('load more skip');
      return;
    }
    const { interval } = source;
    const end = firstTime(current) - getTimeSpan(interval);
    const start = end - getMaxTimeRange(interval);
    this.log(`load more start ${start} ${end}`);
    this.setStatus({ ...this.status, moreLoading: true });
    const endLoad = () => {
      this.moreLoad = undefined;
      this.setStatus({ ...this.status, moreLoading: false });
    };
    this.moreLoad = this.request(source, start, end).subscribe({
      next: (page) => {
        endLoad();
        this.moreLoadedAt = Date.now();
        this.joinOlder(page);
      },
      error: (error: unknown) => {
        endLoad();
        this.log(`load more error ${toText(error)}`, LogLevel.LEVEL_ERROR);
      },
    });
    this.onRequestData?.({ start, end, interval, cleanData: false });
  }

  private joinOlder(page: KlineData) {
    const { current, source } = this;
    const isForeign = current?.quote !== source?.quote || current?.interval.ws !== source?.interval.ws;
    if (!current?.data.length || isForeign || !page.data.length) {
      this.log('load more result ignored');
      // Nothing was traded before: the same request would only come back empty again.
      if (current && !isForeign) this.keep({ ...current, hasMore: page.hasMore });
      return;
    }
    if (firstTime(page) > firstTime(current)) {
      this.log(`load more result ignored by time ${firstTime(page)} ${firstTime(current)}`);
      return;
    }
    this.log(`load more success, count: ${page.data.length}`);
    this.keep(mergeKlineData(current, page));
    this.view?.update(page);
  }

  /**
   * A live candle. One that doesn't follow on the last one shows that the app was away, or that the pair has just begun
   * to be traded: what is missing is loaded.
   */
  receive(candle: Candle) {
    const { current, source } = this;
    if (!source || !current || this.catchUpLoad) return;
    const hasMissedSome = this.hasMissedSome(candle, current, source);
    if (hasMissedSome && now() - this.triedToCatchUpAt > catchUpGap) {
      this.closeGap(source, Math.max(candle.time, now()));
      return;
    }
    const [shown] = processKlineData([candle], source.isInverted, source.precision);
    if (!shown || shown.time < this.shownUntil) return;
    this.push(shown);
    // What was not loaded yet stays missing among the known candles, and is asked for again.
    if (hasMissedSome) return;
    this.keep(mergeKlineData(current, { ...current, data: [shown] }));
    this.heardAt = now();
  }

  /** Whether candles between the last known one and this one are missing, or the end of the last known one is. */
  private hasMissedSome({ time }: Candle, current: KlineData, { interval }: KlineSource) {
    if (!current.data.length) return true;
    const last = lastTime(current);
    if (time <= last || time <= this.loadedUntil) return false;
    // By both clocks, so that a phone whose own is late does not ask at every candle.
    const isEndMissed = Math.min(time, now()) > this.heardAt + lateEnd;
    return isEndMissed || time > last + 1.5 * getTimeSpan(interval);
  }

  private closeGap(source: KlineSource, end: number) {
    if (!this.current) return;
    const start = lastTime(this.current);
    if (end - start > getMaxTimeRange(source.interval)) {
      this.triedToCatchUpAt = now();
      this.open(source);
      return;
    }
    this.catchUp(end);
    this.onRequestData?.({ start, end, interval: source.interval, cleanData: false });
  }

  /** Loads from the last known candle, which may have been open then. */
  private catchUp(end: number) {
    const { current, source } = this;
    if (!source || !current?.data.length) return;
    this.catchUpLoad = this.request(source, lastTime(current), end).subscribe({
      next: (page) => {
        this.catchUpLoad = undefined;
        this.loadedUntil = end;
        if (!page.data.length || !this.current) return;
        const joined = mergeKlineData(this.current, page);
        this.keep(joined);
        this.heardAt = now();
        if (page.data.length > fewCandles || firstTime(page) < this.shownUntil) this.show(joined);
        else for (const candle of page.data) this.push(candle);
      },
      error: (error: unknown) => {
        this.catchUpLoad = undefined;
        this.triedToCatchUpAt = now();
        this.log(`load kline error ${toText(error)}`, LogLevel.LEVEL_ERROR);
      },
    });
  }

  private request(source: KlineSource, start: number, end: number): Observable<KlineData> {
    const { exchange, base, quote, interval, isInverted, precision, feed } = source;
    const answered = feed
      ? feed.load({ interval, start, end })
      : QuotationService.getKlineData({ exchange, base, quote, interval, start, end }, true);
    return answered.pipe(
      map((answer) => ({ ...answer, data: processKlineData(answer.data, isInverted, precision) })),
    );
  }

  private keep(data: KlineData) {
    this.current = data;
    this.cache.set(this.cacheKey, data);
  }

  private show(data: KlineData) {
    this.shownUntil = lastTime(data);
    this.view?.update(data);
  }

  private push(candle: Candle) {
    this.shownUntil = candle.time;
    this.view?.push(candle);
  }

  private get cacheKey() {
    if (!this.source) return '';
    const { exchange, base, quote, interval, isInverted, precision } = this.source;
    return [exchange, base, quote, interval.rest, ...(isInverted ? [precision] : [])].join('_');
  }

  private log(message: string, level = LogLevel.LEVEL_INFO) {
    getTradeDependencyInstance().log(level, this.tag, `${this.cacheKey} ${message}`);
  }
}

const firstTime = ({ data }: KlineData) => data[0]?.time ?? 0;
const lastTime = ({ data }: KlineData) => data.at(-1)?.time ?? 0;
