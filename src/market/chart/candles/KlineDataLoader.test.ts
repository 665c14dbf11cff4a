/*
 * Runs `KlineDataLoader` against a local sandbox server, and checks its helpers directly with
 * small inputs. Loader tests open a chart through `openChart`, whose fake view merges what it is
 * given, then move the clock, send live candles or add server faults, and compare the displayed
 * start times. The tests share one sandbox, so the clock and its faults are reset around each of
 * them. Just `Date` is faked: requests and the polling of `vi.waitFor` run in real time, while the
 * loader sees no time pass unless a test sets it.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Interval } from '@/market/chart/Interval';
import { toKlineInterval } from '@/market/chart/klineInterval';
import { hour } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import type { Candle, KlineData } from './Candle';
import { KlineDataLoader, type KlineSource } from './KlineDataLoader';
import { mergeKlineData } from './mergeKlineData';
import { calcDerivative, processKlineData } from './processKlineData';
import { candlesPerSecond, tradeFeed } from './tradeFeed';

/**
 * Half a minute after the full hour, so the newest hourly candle starts at 12:00 and is still
 * open. Months count from 0: 11 is December.
 */
const start = Date.UTC(2026, 11, 22, 12, 0, 30);
const hourly = toKlineInterval(Interval.hour);
const source: KlineSource = {
  exchange: 'velkor.v2',
  base: 'BTC',
  quote: 'USDT',
  interval: hourly,
  isInverted: false,
  precision: 2,
  needLargeValue: false,
};

let sandbox: Sandbox;
beforeAll(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: start });
  sandbox = await startSandbox();
});
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: start });
  setDependenciesForTests(sandbox.origin);
});
// A fault that no request has used up would otherwise hit the next test.
afterEach(() => sandbox.faults.clear());
afterAll(async () => {
  vi.useRealTimers();
  await sandbox.close();
});

/** Opens a chart whose view merges loaded pages, like the real one. */
const openChart = (changes: Partial<KlineSource> = {}) => {
  // The view's own state, apart from the candles the loader stores. A candle that is pushed but
  // not saved therefore still counts as displayed.
  let displayed: KlineData | undefined;
  const loader = new KlineDataLoader();
  const view = {
    update: vi.fn((page: KlineData) => {
      displayed = displayed ? mergeKlineData(displayed, page) : page;
    }),
    push: vi.fn((candle: Candle) => {
      // A pushed candle is merged as a page of one: it replaces the candle with the same time or
      // is added. An empty view ignores it.
      if (displayed) displayed = mergeKlineData(displayed, { ...displayed, data: [candle] });
    }),
    clearData: () => {
      displayed = undefined;
    },
  };
  loader.setView(view);
  const close = loader.open({ ...source, ...changes });
  // Also returns after a failed request, as errors reset both flags. Requests for missed candles
  // set neither flag, so tests of gaps wait for the displayed times instead.
  const waitForLoading = () =>
    vi.waitFor(() => expect(loader.getStatus()).toMatchObject({ loading: false, moreLoading: false }));
  const times = () => displayed?.data.map(({ time }) => time) ?? [];
  return { loader, view, close, waitForLoading, times };
};
/**
 * The distinct distances between neighbours: 12:00, 13:00 and 16:00 give 1 and 3 hours. A set of
 * just one hour proves that nothing is missing, doubled (a step of 0) or out of order.
 */
const timeSteps = (times: number[]) => new Set(times.slice(1).map((time, i) => time - (times[i] ?? 0)));

test('older pages continue the first one without a gap, and are not requested twice within 300 ms', async () => {
  const { loader, waitForLoading, times, view } = openChart();
  const onRequestData = vi.fn();
  // Set after `open`, which reports its first request synchronously, so that just the older pages
  // are counted.
  loader.onRequestData = onRequestData;
  await waitForLoading();
  // One request loads 500 candles.
  expect([times().length, times().at(-1)]).toEqual([500, Date.UTC(2026, 11, 22, 12)]);

  loader.loadMore();
  // Skipped because the first call's request is still running.
  loader.loadMore();
  await waitForLoading();
  expect(times().length).toBeGreaterThan(999);
  expect(timeSteps(times())).toEqual(new Set([hour]));
  // Skipped by the delay: the faked clock hasn't moved since the page arrived.
  loader.loadMore();
  expect(onRequestData).toHaveBeenCalledOnce();
  expect(onRequestData.mock.calls[0]?.[0]).toMatchObject({ cleanData: false, interval: hourly });

  // Past the delay of 300 ms, so that `isActive` alone prevents the next request.
  vi.setSystemTime(start + 301);
  // A chart that isn't active loads nothing.
  loader.isActive = false;
  loader.loadMore();
  expect(onRequestData).toHaveBeenCalledOnce();
  expect(view.update).toHaveBeenCalledTimes(2);
});

test('monthly candles are paged without gaps, until the first trading day', async () => {
  const { loader, waitForLoading, times } = openChart({
    interval: toKlineInterval(Interval.month),
    base: 'ETH',
  });
  await waitForLoading();
  const daysOfMonth = times().map((time) => new Date(time).getUTCDate());
  expect(new Set(daysOfMonth)).toEqual(new Set([1]));
  // This page is empty, which sets `hasMore` to false.
  loader.loadMore();
  await waitForLoading();
  const request = vi.fn();
  loader.onRequestData = request;
  vi.setSystemTime(start + 301);
  loader.loadMore();
  // The first trading day has been reached, so nothing is left to load.
  expect(request).not.toHaveBeenCalled();
});

test('reports a failed request, and allows a retry immediately', async () => {
  sandbox.faults.add({ path: '/klineHost/', kind: 'errorCode', code: 9, times: 1 });
  const { loader, waitForLoading, times } = openChart();
  await waitForLoading();
  expect(loader.getStatus().loadError).toMatchObject({ code: 9 });
  loader.reload();
  await waitForLoading();
  expect(loader.getStatus().loadError).toBeUndefined();

  sandbox.faults.add({ path: '/klineHost/', kind: 'serverError', times: 1 });
  loader.loadMore();
  await waitForLoading();
  expect(times()).toHaveLength(500);
  // Needs no clock change, because only a successful page starts the delay of 300 ms.
  loader.loadMore();
  await waitForLoading();
  expect(times().length).toBeGreaterThan(500);
});

test('shows cached candles when an interval is opened again, and loads the missing ones', async () => {
  const { loader, waitForLoading, times } = openChart();
  await waitForLoading();
  loader.open({ ...source, interval: toKlineInterval(Interval.minute) });
  await waitForLoading();
  vi.setSystemTime(start + 3 * hour);
  // The cached candles are displayed synchronously, hence no waiting before the first check. The
  // request then covers 12:00 to 15:00:30: four candles, of which the first replaces a cached one,
  // so 500 becomes 503.
  loader.open(source);
  expect(times()).toHaveLength(500);
  await vi.waitFor(() => expect(times()).toHaveLength(503));
  expect(timeSteps(times())).toEqual(new Set([hour]));
});

test('loads the candles in between when a live candle follows after hours', async () => {
  const { loader, waitForLoading, times, view } = openChart();
  await waitForLoading();
  const candle = { time: Date.UTC(2026, 11, 22, 12), open: 1, high: 2, low: 1, close: 2, volume: 1 };
  loader.receive(candle);
  // Older than the newest candle: ignored.
  loader.receive({ ...candle, time: candle.time - hour });
  expect(view.push.mock.calls).toEqual([[candle]]);

  vi.setSystemTime(start + 9 * hour);
  loader.receive({ ...candle, time: candle.time + 9 * hour });
  // The live candle isn't pushed itself. It arrives with the ten candles from 12:00 to 21:00 that
  // the loader requests.
  await vi.waitFor(() => expect(times().at(-1)).toBe(candle.time + 9 * hour));
  expect(timeSteps(times())).toEqual(new Set([hour]));
  // More than five missing candles are shown at once, not pushed one by one.
  expect(view.push).toHaveBeenCalledOnce();
});

test('reloads a candle whose end was missed, and retries if a gap could not be closed', async () => {
  const { loader, waitForLoading, times, view } = openChart();
  await waitForLoading();
  const candle = { time: Date.UTC(2026, 11, 22, 12), open: 1, high: 2, low: 1, close: 2, volume: 1 };
  const next = { ...candle, time: candle.time + hour };
  loader.receive(candle);
  // The 12:00 candle was last updated at 12:00:30, more than 5 seconds before 13:00. So its final
  // price counts as missed, although no candle is missing in between.
  vi.setSystemTime(next.time + 1000);
  loader.receive(next);
  await vi.waitFor(() => expect(times().at(-1)).toBe(next.time));
  const closed = view.push.mock.calls.map(([pushed]) => pushed).filter(({ time }) => time === candle.time);
  // First as a live candle, then reloaded.
  expect(closed).toHaveLength(2);
  // The price of the reloaded candle, instead of the live one's price of 2.
  expect(closed[1]?.close).toBeGreaterThan(1000);

  sandbox.faults.add({ path: '/klineHost/', kind: 'serverError', times: 1 });
  const later = { ...candle, time: candle.time + 4 * hour };
  vi.setSystemTime(later.time + 1000);
  loader.receive(later);
  // Live candles are ignored while the missing ones are loading, so this one is repeated until it is shown.
  await vi.waitFor(() => {
    loader.receive(later);
    expect(times().at(-1)).toBe(later.time);
  });
  // The request for the missing candles has failed, so the gap remains.
  expect(timeSteps(times())).toEqual(new Set([hour, 3 * hour]));
  // After the 10 seconds between two attempts.
  vi.setSystemTime(later.time + 12_000);
  // The candle pushed after the failure wasn't saved, so the gap is detected again. The four
  // loaded candles start before the displayed 16:00 one and can't be pushed, so the whole chart is
  // updated.
  loader.receive(later);
  await vi.waitFor(() => expect(timeSteps(times())).toEqual(new Set([hour])));
});

test('a new view also gets the live candles received so far', async () => {
  const { loader, waitForLoading, view } = openChart();
  await waitForLoading();
  const candle = { time: Date.UTC(2026, 11, 22, 12), open: 1, high: 2, low: 1, close: 2, volume: 1 };
  loader.receive(candle);
  loader.setView(undefined);
  // Forgets the first page, so that `lastCall` can only come from the new view.
  view.update.mockClear();
  loader.setView(view);
  expect(view.update.mock.lastCall?.[0].data.at(-1)).toEqual(candle);
});

test('the first live candle of a new pair fills its empty chart', async () => {
  // Before the pair was traded.
  vi.setSystemTime(Date.UTC(2018, 11, 31));
  const { loader, waitForLoading, times } = openChart();
  await waitForLoading();
  expect([loader.getStatus().isEmpty, times()]).toEqual([true, []]);
  vi.setSystemTime(start);
  // Without loaded candles the gap reaches back to time 0, too long for one request, so the chart
  // is opened anew.
  loader.receive({ time: Date.UTC(2026, 11, 22, 12), open: 1, high: 2, low: 1, close: 2, volume: 1 });
  await waitForLoading();
  expect([loader.getStatus().isEmpty, times().length]).toEqual([false, 500]);
});

test('ignores the response for a previous interval', async () => {
  const { loader, waitForLoading, times } = openChart();
  // Cancels the hourly request. Its candles would add other steps than 24 hours.
  loader.open({ ...source, interval: toKlineInterval(Interval.day) });
  await waitForLoading();
  expect(timeSteps(times())).toEqual(new Set([24 * hour]));
});

test('inverts the candles of a coin-margined pair without changing the originals', () => {
  const candles = [{ time: 1, open: 2, high: 4, low: 2, close: 3, volume: 9 }];
  // High and low swap: the low of 2 becomes the high of 0.5, and the high of 4 the low of 0.25.
  expect(processKlineData(candles, true, 4)).toEqual([
    { time: 1, open: 0.5, high: 0.5, low: 0.25, close: 0.3333, volume: 9 },
  ]);
  expect(candles[0]?.open).toBe(2);
  expect(processKlineData(candles, false, 4)).toBe(candles);
  // `calcDerivative` inverts a price. 0 stays 0, instead of becoming infinite.
  expect(calcDerivative(0, 4)).toBe(0);
});

test('a page replaces overlapping candles, and only older pages update `hasMore`', () => {
  const data = (times: number[], close: number, hasMore: boolean): KlineData => ({
    data: times.map((time) => ({ time, open: 1, high: 1, low: 1, close, volume: 1 })),
    hasMore,
    quote: 'USDT',
    interval: hourly,
  });
  const loaded = data([3, 4, 5], 1, true);
  const closes = ({ data: candles }: KlineData) =>
    candles.map(({ time, close }) => `${time}:${close}`).join(' ');
  // A page that starts at the same time as the loaded candles already counts as older, so its
  // `hasMore` is taken over.
  const older = mergeKlineData(loaded, data([3, 4], 2, false));
  expect([closes(older), older.hasMore]).toEqual(['3:2 4:2 5:1', false]);
  const newer = mergeKlineData(loaded, data([5, 6], 2, false));
  expect([closes(newer), newer.hasMore]).toEqual(['3:1 4:1 5:2 6:2', true]);
});

test('trades become one candle per second with the price of the last trade', async () => {
  const trades = [
    { timestamp: 12_300, price: 7 },
    { timestamp: 9100, price: 5 },
    { timestamp: 9900, price: 6 },
  ];
  const prices = (from: number) =>
    candlesPerSecond(trades, from, 13_000).map(({ time, close }) => `${time / 1000}: ${close}`);
  // Seconds without a trade repeat the last price.
  expect(prices(8000)).toEqual(['9: 6', '10: 6', '11: 6', '12: 7', '13: 7']);
  // The trades before the range still supply its first price: 6, from 9.9 seconds.
  expect(prices(11_000)).toEqual(['11: 6', '12: 7', '13: 7']);

  const interval = toKlineInterval(Interval.latestTrade);
  const feed = tradeFeed({ market: 'velkor.v2', base: 'BTC', quote: 'USDT' });
  const { waitForLoading, times } = openChart({ interval, feed });
  await waitForLoading();
  // One candle per second, from the start to the end of a range of 500 seconds.
  expect(times()).toHaveLength(501);
  // `start` is a whole second, so the last candle falls exactly on it.
  expect(times().at(-1)).toBe(start);
});
