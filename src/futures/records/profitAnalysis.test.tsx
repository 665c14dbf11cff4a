import { renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { syncServerTime } from '@/network/clock/now';
import { combineWithBenchmark, formatKLineData } from './coinBenchmark';
import { getStatTimeRange, useProfitAnalysis } from './profitAnalysis';
import { cumulativeReturnsOf } from './profitDays';
import { willHiddenTodayPnl } from './profitTotals';

exchangeForTests({ startTime: Date.UTC(2026, 5, 1, 12) });

test('loads the daily profit of a week, with the price changes of a coin', async () => {
  const { result } = renderHook(() => useProfitAnalysis('7days'));
  await waitFor(() => expect(result.current.days).toHaveLength(7));
  await waitFor(() => expect(result.current.benchmark?.[0]?.rate).toBeDefined());
  expect(result.current.benchmark?.length).toBeGreaterThanOrEqual(7);
  await waitFor(() => expect(result.current.totalPnl).toMatch(/^-?\d/));
});

test('periods consist of whole days in local time, and the benchmark starts with the first one', () => {
  const at = (day: number, hour = 0) => new Date(2026, 2, day, hour).getTime();
  syncServerTime(at(15, 13));
  // The seven days before today, in seconds.
  expect(getStatTimeRange('7days')).toEqual({ beginTime: at(8) / 1000, endTime: at(15) / 1000 });
  expect(getStatTimeRange({ beginTime: at(1, 5), endTime: at(1, 7) })).toEqual({
    beginTime: at(1) / 1000,
    endTime: at(2) / 1000,
  });
  expect(willHiddenTodayPnl()).toBe(false);
  // Today's profit is hidden during the first hour of the day. This is one second before its end.
  syncServerTime(at(15) + 3_599_000);
  expect(willHiddenTodayPnl()).toBe(true);

  const candle = (day: number, close: number) => ({
    time: at(day),
    open: 100,
    close,
    high: 0,
    low: 0,
    volume: 0,
  });
  const candles = [candle(7, 1), candle(8, 100), candle(9, 101.23456), candle(10, 98.76543)];
  // Changes since the opening of the first day, rounded down to four decimals.
  expect(formatKLineData(candles, at(8) / 1000).map(({ rate }) => rate)).toEqual([0, 0.0123, -0.0124]);
  // The data doesn't reach back to the first day.
  expect(formatKLineData(candles, at(6) / 1000)).toEqual([]);
});

test('compares the account with a coin from the first day that both have data for', () => {
  const midnight = (day: number) => new Date(2026, 4, day).getTime() / 1000;
  const candle = (day: number, open: number, close: number) => ({
    time: Date.UTC(2026, 4, day),
    open,
    close,
    high: close,
    low: open,
    volume: 0,
  });
  const days = [3, 4, 5].map((day) => ({ time: midnight(day), amount: '1', daily_pnl_yield: '0.01' }));
  const candles = [candle(1, 50, 60), candle(2, 60, 100), candle(3, 100, 110), candle(5, 120, 150)];
  // Changes since the opening of the first day: from 100 to 110 and 150.
  expect(combineWithBenchmark(days, candles).rates).toEqual([0.1, undefined, 0.5]);
  // Days without data of the coin are left out at the start.
  expect(combineWithBenchmark(days, candles.slice(3))).toEqual({ days: days.slice(2), rates: [0.25] });
  expect(combineWithBenchmark(days)).toEqual({ days, rates: [undefined, undefined, undefined] });
});

test('calculates the cumulative return from daily returns, independent of deposits', () => {
  const day = (amount: string, daily_pnl_yield?: string) => ({ time: 0, amount, daily_pnl_yield });
  const growth = cumulativeReturnsOf([day('10', '0.1'), day('0'), day('-11', '-0.1')]);
  expect(growth?.map((part) => part.toFixed(4))).toEqual(['0.1000', '0.1000', '-0.0100']);
  // Without its return, only a day without profit or loss can be included.
  expect(cumulativeReturnsOf([day('10')])).toBeUndefined();
});
