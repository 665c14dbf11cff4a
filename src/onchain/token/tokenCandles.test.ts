// @vitest-environment happy-dom -- Node can't load Expo's packages.
import { expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import type { KlineData } from '@/market/chart/candles/Candle';
import { KlineDataLoader } from '@/market/chart/candles/KlineDataLoader';
import { mergeKlineData } from '@/market/chart/candles/mergeKlineData';
import { Interval } from '@/market/chart/Interval';
import { toKlineInterval } from '@/market/chart/klineInterval';
import { signedIn } from '../../../sandbox/core/signedIn';
import { startSandbox } from '../../../sandbox/startSandbox';
import { cleanKlineData, getPrecision, tokenFeed } from './tokenCandles';

// Prices below 0.1 have four significant digits, all others two decimals.
test.each([
  ['123.4', 2],
  ['0.5', 2],
  ['0.05', 5],
  ['0.0012', 6],
  ['0.00012', 7],
  ['0', 2],
])('returns the decimals for a price of %s: %i', (price, decimals) =>
  expect(getPrecision(price)).toBe(decimals),
);

test('uses the lowest price for the decimals, and omits candles without a price', () => {
  // The empty `open` below becomes NaN and drops its candle. A plain `Number('')` would give 0,
  // which is finite and would be kept.
  const candle = { time: 1500, open: '1', high: '2', low: '0.001', close: '1.5', volume: '7' };
  const { data, precision } = cleanKlineData([
    candle,
    { ...candle, close: '0.0012' },
    { ...candle, open: '' },
  ]);
  expect(data.map(({ close }) => close)).toEqual([1.5, 0.0012]);
  // 0.0012 has four decimal places but two significant digits, so two zeros plus four make 6. The
  // highest close, 1.5, needs only 2, and the larger result wins.
  expect(precision).toBe(6);
  // Without closes there are no extremes to measure, so the minimum of two decimals remains.
  expect(cleanKlineData([])).toEqual({ data: [], precision: 2 });
});

test('loads the whole chart of a new token without gaps', async () => {
  const sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
  const newToken = '0x84e83a1504a76ae78c10e889cc9e927452d6d6c5';
  const onPrecision = vi.fn();
  let chartData: KlineData | undefined;
  const loader = new KlineDataLoader();
  loader.setView({
    // The first page is taken as it is, and later ones are merged into it, so `chartData` holds
    // all that was loaded.
    update: (page) => (chartData = chartData ? mergeKlineData(chartData, page) : page),
    push: () => {},
    clearData: () => {},
  });
  const interval = toKlineInterval(Interval.minute_5);
  const feed = tokenFeed(newToken, onPrecision);
  const market = { exchange: '', base: newToken, quote: 'USD', isInverted: false, precision: 0 };
  const close = loader.open({ ...market, interval, needLargeValue: false, feed });
  await vi.waitFor(() => expect(loader.getStatus().loading).toBe(false));
  const count = chartData?.data.length ?? 0;
  expect(count).toBeGreaterThan(5);
  // The feed's minimum for the axis is at most 4, and a close of 0.05 gives 5. Six or more
  // therefore requires a close below 0.01.
  expect(onPrecision.mock.lastCall?.[0]).toBeGreaterThan(5);
  // The first page contained the whole chart, so there is nothing to add.
  loader.loadMore();
  await vi.waitFor(() => expect(loader.getStatus().moreLoading).toBe(false));
  // Read again, as `update` may have replaced `chartData`. Below, a missing candle would add
  // 600,000 to the set of differences, and a duplicate 0.
  const times = chartData?.data.map(({ time }) => time) ?? [];
  // All candles are five minutes apart.
  expect(new Set(times.slice(1).map((time, i) => time - (times[i] ?? 0)))).toEqual(new Set([300_000]));
  expect(times).toHaveLength(count);
  close();
  await sandbox.close();
});
