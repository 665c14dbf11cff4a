import { catchError, EMPTY, map, merge, of, Subscription } from 'rxjs';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import type { CoinPair } from '@/market/quotation/PairItem';
import { SafeJSON } from '@/market/quotation/platform/SafeJSON';
import { quotationDependency } from '@/market/quotation/quotationDependency';
import { getSymbolKey } from '@/market/ticker/symbolKey';
import type { TickerItem } from '@/market/ticker/Ticker';
import type { TickerCache } from '@/market/ticker/TickerCache';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { LogLevel } from '@/network/log/LogLevel';
import { isRejection } from '@/network/request/isRejection';
import { chunkArray, isRecord } from '@/network/values';
import { idleCallback } from '@/platform/page/idleCallback';
import { deriveTimeSecond, deriveTimestamp, isValueValid, type TimeZoneTag } from './day';
import { getSymbolsOpenPrice } from './getSymbolsOpenPrice';
import { getNextRetryCount, type OpenPrice } from './OpenPrice';
import { updateTzChangePercent } from './tzChange';

const TAG = 'RequestOpenPrice';
const storedKey = 'open_price_cache';
/** Pairs per request. */
const chunkSize = 100;
/** Requests at a time. The others follow after `retryDelay`. */
const maxChunks = 6;
/** Milliseconds before a retry, and after midnight, when the server may not have the new prices yet. */
const retryDelay = 2000;
/** Milliseconds before a retry after a lost response. */
const offlineRetryDelay = 15_000;
/** Limits timers, as they pause while the phone sleeps, and the device's time zone can change. */
const maxTimerDelay = minute;

const log = (level: LogLevel, text: string) => getTradeDependencyInstance().log(level, TAG, text);

const isStoredEntry = (entry: unknown): entry is [string, OpenPrice] =>
  Array.isArray(entry) && typeof entry[0] === 'string' && isRecord(entry[1]);

/**
 * Loads the opening prices of pairs: their prices at the last midnight. Users can choose whether the app shows price changes of the
 * last 24 hours, or of the current day in UTC or local time. Changes of the current day are calculated from these prices.
 *
 * `fetchMissing` requests missing prices, up to three times per pair and day. It is called when the user selects a time zone, when
 * pairs are added, after midnight, and after each request as long as there are such prices.
 */
export class RequestOpenPrice {
  private cache = new Map<string, OpenPrice>();
  /** All pairs whose opening prices are needed. */
  private readonly allSymbols = new Map<string, CoinPair>();
  private isFetching = false;
  /** 0 for days in UTC, other numbers for local days. Null or undefined for price changes in 24 hours, without opening prices. */
  private timeZoneTag: TimeZoneTag;
  /** The day whose prices are requested: its midnight, in seconds. */
  private requestTime?: number;
  private readonly timeZoneSubscription = new Subscription();
  private catalogueSubscription?: Subscription;
  private dayCheck?: ReturnType<typeof setTimeout>;
  private nextFetch?: ReturnType<typeof setTimeout>;
  private cancelSave = () => {};

  constructor(private readonly tickerCache: TickerCache) {
    const cancelStart = idleCallback(() => this.subscribeToTimeZone());
    this.timeZoneSubscription.add(cancelStart);
  }

  get isTimeZoneSelected() {
    return isValueValid(this.timeZoneTag);
  }

  getPrice = (base: string, quote: string) => this.cache.get(getSymbolKey({ base, quote }))?.price;

  /** Next midnight in the selected time zone, in milliseconds. Undefined without one. */
  getNextUpdateTime = () => deriveTimestamp(this.timeZoneTag, 1);

  destroy() {
    this.timeZoneSubscription.unsubscribe();
    this.catalogueSubscription?.unsubscribe();
    clearTimeout(this.dayCheck);
    clearTimeout(this.nextFetch);
  }

  private subscribeToTimeZone() {
    const tags = quotationDependency.getTickerTimeZone$?.();
    // Without a time zone, the changes in 24 hours stay.
    this.timeZoneSubscription.add(
      tags?.subscribe({ next: (tag) => this.changeTimeZone(tag), error: () => {} }),
    );
  }

  private changeTimeZone(tag: TimeZoneTag) {
    this.timeZoneTag = tag;
    this.requestTime = deriveTimeSecond(tag);
    if (isValueValid(tag)) {
      this.loadFromLocalCache();
      this.intervalCheckRequestTime();
      return;
    }
    clearTimeout(this.dayCheck);
    if (this.cache.size === 0) return;
    // `true` removes the daily changes, so that those in 24 hours are shown again.
    this.updatePrice(true);
    this.cache.clear();
  }

  /** Loads the prices of the current day, and those of the next days when they begin. */
  intervalCheckRequestTime() {
    clearTimeout(this.dayCheck);
    this.fetchMissing();
    this.scheduleDayCheck();
  }

  /** Calls `checkDay` at midnight, but at least every minute. */
  private scheduleDayCheck() {
    const nextMidnight = this.getNextUpdateTime();
    if (nextMidnight === undefined) return;
    this.dayCheck = setTimeout(() => this.checkDay(), Math.min(nextMidnight - now(), maxTimerDelay));
  }

  private checkDay() {
    const isSameDay = deriveTimeSecond(this.timeZoneTag) === this.requestTime;
    if (isSameDay) this.scheduleDayCheck();
    else this.dayCheck = setTimeout(() => this.startDay(), retryDelay);
  }

  private startDay() {
    this.requestTime = deriveTimeSecond(this.timeZoneTag);
    this.intervalCheckRequestTime();
  }

  /** Adds the pairs of a ticker subscription to those whose prices are loaded. */
  pushSymbols(items: readonly TickerItem[] = []) {
    for (const { base, quote } of items) {
      if (base && quote) this.addSymbolsToMap([{ base, quote }]);
      // Items without a pair subscribe to all pairs.
      else this.subscribeToCatalogue();
    }
    this.fetchMissing();
  }

  private addSymbolsToMap(symbols: readonly CoinPair[]) {
    for (const { base, quote } of symbols) {
      const key = getSymbolKey({ base, quote });
      if (!this.allSymbols.has(key)) this.allSymbols.set(key, { base, quote });
    }
  }

  private subscribeToCatalogue() {
    this.catalogueSubscription ??= quotationDependency.getAllSymbols?.().subscribe({
      next: ({ allSymbols }) => {
        if (allSymbols.length === 0) return;
        this.addSymbolsToMap(allSymbols);
        this.fetchMissing();
      },
      error: () => {},
    });
  }

  getRequestSymbols = (): CoinPair[] =>
    [...this.allSymbols].filter(([key]) => this.shouldRequestSymbol(key)).map(([, symbol]) => symbol);

  private shouldRequestSymbol(key: string) {
    const entry = this.cache.get(key);
    if (!entry) return true;
    const isOutdated = entry.timestamp !== this.requestTime;
    // 0 once the price is known.
    const remainingRequests = entry.retryCount;
    return isOutdated || remainingRequests > 0;
  }

  private fetchMissing() {
    this.startFetch(this.getRequestSymbols());
  }

  /**
   * Requests the prices of the first pairs, as many as allowed at a time. Calls during a request can be skipped, as `finishFetch`
   * requests all prices that are still missing then.
   */
  startFetch(symbols: readonly CoinPair[], skipWhileFetching = true) {
    if (skipWhileFetching && this.isFetching) return;
    if (symbols.length === 0 || !this.requestTime) return;
    this.fetch(chunkArray(symbols, chunkSize).slice(0, maxChunks), this.requestTime);
  }

  fetch(chunks: CoinPair[][], day: number) {
    this.isFetching = true;
    const newEntries = new Map<string, OpenPrice>();
    let delay = retryDelay;
    const requests = chunks.map((symbols) =>
      getSymbolsOpenPrice(symbols, day).pipe(
        catchError((error: unknown) => {
          log(LogLevel.LEVEL_ERROR, `${SafeJSON.stringify(error)} ${SafeJSON.stringify(symbols)}`);
          if (isRejection(error)) return of(new Map<string, number>());
          // A lost response doesn't count as one of the three requests per day for a pair without a price.
          delay = offlineRetryDelay;
          return EMPTY;
        }),
        map((prices) => ({ symbols, prices })),
      ),
    );
    merge(...requests).subscribe({
      next: ({ symbols, prices }) => {
        if (this.requestTime !== day) return;
        for (const key of symbols.map(getSymbolKey)) {
          const price = prices.get(key);
          const retryCount = getNextRetryCount(this.cache.get(key), price, day);
          const entry = { price, retryCount, timestamp: day };
          this.cache.set(key, entry);
          newEntries.set(key, entry);
        }
      },
      complete: () => this.finishFetch(newEntries, day, delay),
    });
  }

  private finishFetch(newEntries: Map<string, OpenPrice>, day: number, delay: number) {
    this.isFetching = false;
    if (this.requestTime !== day) {
      const text = `Request expired: current requestTime ${this.requestTime}, fetch requestTime ${day}`;
      log(LogLevel.LEVEL_WARNING, text);
      // Requests for the new day were skipped while this one was running.
      this.fetchMissing();
      return;
    }
    this.saveToLocalCache();
    this.updatePrice(false, newEntries);
    clearTimeout(this.nextFetch);
    const hasMissingPrices = this.getRequestSymbols().length > 0;
    if (hasMissingPrices) this.nextFetch = setTimeout(() => this.fetchMissing(), delay);
  }

  /** Updates the daily change of the pairs in `entries`, or removes that of all pairs if `isCleared` is set. */
  updatePrice(isCleared = false, entries: ReadonlyMap<string, OpenPrice> = this.cache) {
    updateTzChangePercent(this.tickerCache.of(getDefaultExchange()), entries, isCleared);
    this.tickerCache.emit();
  }

  saveToLocalCache() {
    this.cancelSave();
    this.cancelSave = idleCallback(() => {
      const stored = { value: [...this.cache], requestTime: this.requestTime };
      getTradeDependencyInstance().getLocalStorageV2().setItem(storedKey, SafeJSON.stringify(stored));
    });
  }

  /** Restores stored prices if they belong to the current day. */
  loadFromLocalCache() {
    const text = getTradeDependencyInstance().getLocalStorageV2().getItem(storedKey);
    const stored = SafeJSON.parse<unknown>(text, undefined);
    if (!isRecord(stored) || stored.requestTime !== this.requestTime || !Array.isArray(stored.value)) return;
    this.cache = new Map(stored.value.filter(isStoredEntry));
    this.updatePrice();
  }
}
