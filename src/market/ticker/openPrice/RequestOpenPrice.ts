import { catchError, map, merge, of, Subscription } from 'rxjs';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { SafeJSON } from '@/market/quotation/platform/SafeJSON';
import { quotationDependency } from '@/market/quotation/quotationDependency';
import { getSymbolKey } from '@/market/ticker/symbolKey';
import type { TickerItem } from '@/market/ticker/Ticker';
import type { TickerCache } from '@/market/ticker/TickerCache';
import { minute } from '@/network/clock/spans';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { LogLevel } from '@/network/log/LogLevel';
import { chunkArray, isRecord } from '@/network/values';
import { idleCallback } from '@/platform/page/idleCallback';
import { deriveTimeSecond, deriveTimestamp, isValueValid, type TimeZoneTag } from './day';
import { type Coins, getSymbolsOpenPrice } from './getSymbolsOpenPrice';
import { getNextRetryCount, type OpenPrice } from './OpenPrice';
import { updateTzChangePercent } from './tzChange';

const TAG = 'RequestOpenPrice';
const storedKey = 'open_price_cache';
const chunkSize = 100;
const maxChunks = 6;
/** Before pairs without a price are asked for again, and after midnight, when the server may not have the day yet. */
const pause = 2000;
/** Timers stand still while the phone sleeps, and its own time zone changes on a journey. */
const maxWait = minute;

const log = (level: LogLevel, text: string) => getTradeDependencyInstance().log(level, TAG, text);

const isStoredEntry = (entry: unknown): entry is [string, OpenPrice] =>
  Array.isArray(entry) && typeof entry[0] === 'string' && isRecord(entry[1]);

/** Keeps the prices at which the watched pairs opened the day in the chosen time zone. */
export class RequestOpenPrice {
  private cache = new Map<string, OpenPrice>();
  private readonly allSymbols = new Map<string, Coins>();
  private isFetching = false;
  private timeZoneTag: TimeZoneTag;
  /** The current day: the seconds of its midnight. */
  private requestTime?: number;
  private readonly timeZone = new Subscription();
  private catalogue?: Subscription;
  private dayCheck?: ReturnType<typeof setTimeout>;
  private nextPass?: ReturnType<typeof setTimeout>;
  private cancelSave = () => {};

  constructor(private readonly tickerCache: TickerCache) {
    const cancelStart = idleCallback(() => this.followTimeZone());
    this.timeZone.add(cancelStart);
  }

  get isTimeZoneChosen() {
    return isValueValid(this.timeZoneTag);
  }

  getPrice = (base: string, quote: string) => this.cache.get(getSymbolKey({ base, quote }))?.price;

  getNextUpdateTime = () => deriveTimestamp(this.timeZoneTag, 1);

  destroy() {
    this.timeZone.unsubscribe();
    this.catalogue?.unsubscribe();
    clearTimeout(this.dayCheck);
    clearTimeout(this.nextPass);
  }

  private followTimeZone() {
    const tags = quotationDependency.getTickerTimeZone$?.();
    this.timeZone.add(tags?.subscribe({ next: (tag) => this.changeTimeZone(tag), error: () => {} }));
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
    this.updatePrice(true);
    this.cache.clear();
  }

  /** Asks for what is missing, now and after each midnight. */
  intervalCheckRequestTime() {
    clearTimeout(this.dayCheck);
    this.startFetch(this.getRequestSymbols());
    this.watchDay();
  }

  private watchDay() {
    const next = this.getNextUpdateTime();
    if (next === undefined) return;
    const startDay = () => {
      this.requestTime = deriveTimeSecond(this.timeZoneTag);
      this.intervalCheckRequestTime();
    };
    const check = () => {
      if (deriveTimeSecond(this.timeZoneTag) === this.requestTime) this.watchDay();
      else this.dayCheck = setTimeout(startDay, pause);
    };
    this.dayCheck = setTimeout(check, Math.min(next - Date.now(), maxWait));
  }

  /** Takes what the ticker channel is asked for: all its pairs are wanted from now on. */
  pushSymbols(items: readonly TickerItem[] = []) {
    for (const { base, quote } of items) {
      if (base && quote) this.addSymbolsToMap([{ base, quote }]);
      else this.followCatalogue();
    }
    this.startFetch(this.getRequestSymbols());
  }

  private addSymbolsToMap(symbols: readonly Coins[]) {
    for (const { base, quote } of symbols) {
      const key = getSymbolKey({ base, quote });
      if (!this.allSymbols.has(key)) this.allSymbols.set(key, { base, quote });
    }
  }

  private followCatalogue() {
    this.catalogue ??= quotationDependency.getAllSymbols?.().subscribe({
      next: ({ allSymbols }) => {
        if (allSymbols.length === 0) return;
        this.addSymbolsToMap(allSymbols);
        this.startFetch(this.getRequestSymbols());
      },
      error: () => {},
    });
  }

  getRequestSymbols = (): Coins[] =>
    [...this.allSymbols].filter(([key]) => this.shouldRequestSymbol(key)).map(([, symbol]) => symbol);

  private shouldRequestSymbol(key: string) {
    const entry = this.cache.get(key);
    return !entry || entry.timestamp !== this.requestTime || entry.retryCount > 0;
  }

  startFetch(symbols: readonly Coins[], isSkippedWhileFetching = true) {
    if ((isSkippedWhileFetching && this.isFetching) || symbols.length === 0 || !this.requestTime) return;
    this.fetch(chunkArray(symbols, chunkSize).slice(0, maxChunks), this.requestTime);
  }

  fetch(chunks: Coins[][], day: number) {
    this.isFetching = true;
    const fresh = new Map<string, OpenPrice>();
    const requests = chunks.map((symbols) =>
      getSymbolsOpenPrice(symbols, day).pipe(
        catchError((error: unknown) => {
          log(LogLevel.LEVEL_ERROR, `${SafeJSON.stringify(error)} ${SafeJSON.stringify(symbols)}`);
          return of(new Map<string, number>());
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
          fresh.set(key, entry);
        }
      },
      complete: () => this.endFetch(fresh, day),
    });
  }

  private endFetch(fresh: Map<string, OpenPrice>, day: number) {
    this.isFetching = false;
    if (this.requestTime !== day) {
      const text = `Request expired: current requestTime ${this.requestTime}, fetch requestTime ${day}`;
      log(LogLevel.LEVEL_WARNING, text);
      // What the new day asked for in the meantime was turned away.
      this.startFetch(this.getRequestSymbols());
      return;
    }
    this.saveToLocalCache();
    this.updatePrice(false, fresh);
    clearTimeout(this.nextPass);
    if (this.getRequestSymbols().length)
      this.nextPass = setTimeout(() => this.startFetch(this.getRequestSymbols()), pause);
  }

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

  /** Prices of the current day that were stored before serve at once. */
  loadFromLocalCache() {
    const text = getTradeDependencyInstance().getLocalStorageV2().getItem(storedKey);
    const stored = SafeJSON.parse<unknown>(text, undefined);
    if (!isRecord(stored) || stored.requestTime !== this.requestTime || !Array.isArray(stored.value)) return;
    this.cache = new Map(stored.value.filter(isStoredEntry));
    this.updatePrice();
  }
}
