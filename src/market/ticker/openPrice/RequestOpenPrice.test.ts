import { BehaviorSubject, delay, of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { injectQuotationDependency } from '@/market/quotation/quotationDependency';
import { toTicker } from '@/market/ticker/Ticker';
import { TickerCache } from '@/market/ticker/TickerCache';
import { syncServerTime } from '@/network/clock/now';
import { day, minute } from '@/network/clock/spans';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { RequestOpenPrice } from './RequestOpenPrice';

const log = vi.fn();
const post = vi.fn();
/** Time zone for daily changes: 0 for UTC, `null` for changes in 24 hours. */
let zone: BehaviorSubject<number | null>;
let tickers: TickerCache;
let prices: RequestOpenPrice;

const pairs = (count: number) => Array.from({ length: count }, (_, i) => ({ base: `C${i}`, quote: 'USDT' }));
const requestSizes = () => post.mock.calls.map(([{ data }]) => data.symbols.length);
const shownChange = () => tickers.of('velkor.v2').get('C0/USDT')?.changePercent;

/** Responds with an opening price of 50 for each pair. */
const respond = ({ data }: { data: { symbols: { base: string; quote: string }[] } }) =>
  of(data.symbols.map((pair) => ({ ...pair, open: '50' }))).pipe(delay(100));

beforeEach(async () => {
  vi.useFakeTimers({ now: Date.UTC(2026, 0, 5, 23, 59) });
  setDependenciesForTests('http://127.0.0.1', { log: log.mockClear() });
  getTradeDependencyInstance().getLocalStorageV2().removeItem('open_price_cache');
  vi.spyOn(Network, 'post').mockImplementation(post.mockReset().mockImplementation(respond));
  zone = new BehaviorSubject<number | null>(0);
  injectQuotationDependency({ getTickerTimeZone$: () => zone, getAllSymbols: undefined });
  tickers = new TickerCache();
  // The latest price is 60, 1% more than 24 hours ago. The opening price of the selected time zone is not known yet.
  const wire = { b: 'C0', q: 'USDT', p: 60, c: 0.01, h: 0, l: 0, v: 0, w: 0 };
  tickers.of('velkor.v2').set(toTicker(wire, 'velkor.v2', { isDisplayed: true, changeFor: () => undefined }));
  prices = new RequestOpenPrice(tickers);
  // The time zone is read once the app is idle.
  await vi.advanceTimersByTimeAsync(10);
});
afterEach(() => {
  prices.destroy();
  syncServerTime(Date.now());
  vi.useRealTimers();
});

test('requests many pairs in chunks, and again after midnight', async () => {
  prices.pushSymbols(pairs(750));
  // Six chunks at once. The others follow two seconds after their responses.
  expect(requestSizes()).toEqual([100, 100, 100, 100, 100, 100]);
  await vi.advanceTimersByTimeAsync(2099);
  expect(requestSizes()).toHaveLength(6);
  // The price has risen from 50 to 60.
  expect(shownChange()).toBeCloseTo(0.2);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(requestSizes().slice(6)).toEqual([100, 50]);
  await vi.advanceTimersByTimeAsync(minute);
  // All 8 chunks again for the new day.
  expect(requestSizes()).toHaveLength(16);
  expect(post.mock.lastCall?.[0].data.timestamp).toBe(Date.UTC(2026, 0, 6) / 1000);
});

test.each([
  ['an empty response', () => of([])],
  ['an invalid response', () => of(null)],
  ['a rejection', () => throwError(() => ({ code: 5 }))],
])('requests a pair at most three times a day after %s', async (_, response) => {
  post.mockImplementation(response);
  prices.pushSymbols(pairs(1));
  await vi.advanceTimersByTimeAsync(30_000);
  expect(post).toHaveBeenCalledTimes(3);
  // Still the change in 24 hours.
  expect(shownChange()).toBe(0.01);
});

test('keeps requesting a pair until the device is online again', async () => {
  vi.setSystemTime(Date.UTC(2026, 0, 5, 12));
  // Schedules the check for midnight again, at the new time.
  zone.next(0);
  // A lost response. Unlike the rejections above, it doesn't count towards the three requests.
  post.mockImplementation(() => throwError(() => ({ code: -1, isUnknown: true })));
  prices.pushSymbols(pairs(1));
  await vi.advanceTimersByTimeAsync(30_000);
  post.mockImplementation(respond);
  await vi.advanceTimersByTimeAsync(minute);
  // The change since midnight instead of the one in 24 hours.
  expect(shownChange()).toBeCloseTo(0.2);
});

test('requests the new day if midnight passes during a request', async () => {
  vi.setSystemTime(Date.UTC(2026, 0, 5, 23, 59, 59, 950));
  // Schedules the check for midnight again, at the new time.
  zone.next(0);
  post.mockImplementationOnce((request) => respond(request).pipe(delay(5000)));
  prices.pushSymbols(pairs(1));
  await vi.advanceTimersByTimeAsync(5000);
  expect(post).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(300);
  expect(log.mock.lastCall?.[2]).toContain('Request expired: current requestTime ');
  expect(post.mock.calls.map(([{ data }]) => data.timestamp)).toEqual(
    [5, 6].map((date) => Date.UTC(2026, 0, date) / 1000),
  );
  expect(prices.getPrice('C0', 'USDT')).toBe(50);
});

test('detects within a minute that the phone has slept through midnight', async () => {
  prices.pushSymbols(pairs(1));
  await vi.advanceTimersByTimeAsync(1000);
  vi.setSystemTime(Date.UTC(2026, 0, 7, 8));
  // The next check follows within a minute, and the request two seconds after it.
  await vi.advanceTimersByTimeAsync(63_000);
  expect(post.mock.calls.map(([{ data }]) => data.timestamp)).toEqual(
    [5, 7].map((date) => Date.UTC(2026, 0, date) / 1000),
  );
});

test('without a time zone, restores the 24-hour change and requests nothing', async () => {
  prices.pushSymbols(pairs(1));
  await vi.advanceTimersByTimeAsync(1000);
  expect(shownChange()).toBeCloseTo(0.2);
  zone.next(null);
  expect(shownChange()).toBe(0.01);
  prices.pushSymbols(pairs(2));
  await vi.advanceTimersByTimeAsync(1000);
  expect(post).toHaveBeenCalledTimes(1);
  expect(prices.getPrice('C0', 'USDT')).toBeUndefined();
});

test('restores stored prices only on the same day', async () => {
  prices.pushSymbols(pairs(1));
  await vi.advanceTimersByTimeAsync(1000);
  const restart = async () => {
    prices.destroy();
    prices = new RequestOpenPrice(tickers);
    await vi.advanceTimersByTimeAsync(10);
    return prices.getPrice('C0', 'USDT');
  };
  expect(await restart()).toBe(50);
  vi.setSystemTime(Date.UTC(2026, 0, 6, 12));
  expect(await restart()).toBeUndefined();
});

test('takes all pairs from the catalogue, with a single subscription', async () => {
  const getAllSymbols = vi.fn(() => of({ allSymbols: [] }, { allSymbols: pairs(3) }));
  injectQuotationDependency({ getAllSymbols });
  // An item without a pair stands for all pairs.
  prices.pushSymbols([{}]);
  prices.pushSymbols([{}]);
  await vi.advanceTimersByTimeAsync(1000);
  expect(requestSizes()).toEqual([3]);
  expect(getAllSymbols).toHaveBeenCalledOnce();
});

test('requests the day of the exchange if the clock of the phone is wrong', async () => {
  syncServerTime(Date.now() - day);
  zone.next(0);
  prices.pushSymbols(pairs(1));
  await vi.advanceTimersByTimeAsync(1000);
  expect(post.mock.lastCall?.[0].data.timestamp).toBe(Date.UTC(2026, 0, 4) / 1000);
});
