import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { customAssets, usePosition } from '@/futures/account/futuresAccount';
import { transferFuturesMargin } from '@/futures/margin/transferFuturesMargin';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { changeFutures } from '@/futures/requests';
import { useApplyVirtualCoin } from '@/futures/trialFund/useApplyVirtualCoin';
import type { Data } from '@/network/answer/fields';
import { syncServerTime } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { useCashflows, usePositionCashflow } from './cashflows';
import { combineWithBenchmark, formatKLineData } from './coinBenchmark';
import { usePositionHistory } from './endedPositions';
import { useMarginTransfers } from './marginTransfers';
import { usePositionOrderList } from './positionOrders';
import { getStatTimeRange, useProfitAnalysis } from './profitAnalysis';
import { cumulativeReturnsOf } from './profitDays';
import { willHiddenTodayPnl } from './profitTotals';
import { costOf } from './realizedResult';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1, 12) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => {
  syncServerTime(Date.now());
  return sandbox.close();
});

const order = (more: Data) =>
  firstValueFrom(
    postCustomOrder({ symbol: 'BTC.PERP/USDT', type: 'MARKET', position_side: 'BOTH', ...more }),
  );

test('loads orders, fees and margin transfers of a position, and its history after the end', async () => {
  // Margin can only be moved to and from isolated positions.
  await firstValueFrom(
    changeFutures('/symbol_config/isolated_mode', { symbol: 'BTC.PERP/USDT', isolated_mode: 'ISOLATED' }),
  );
  await order({ side: 'BUY', spending: '500' });
  const currentPosition = (await firstValueFrom(customAssets.values$)).positions[0];
  if (!currentPosition) throw new Error('There is no position');
  const { position_id } = currentPosition;
  const live = renderHook(() => usePosition(position_id));
  const orders = renderHook(() => usePositionOrderList(position_id));
  await waitFor(() =>
    expect(orders.result.current.data).toMatchObject([
      { side: 'BUY', source: 'MANUAL', position_mode: 'BUYSELL', fee: { currency: 'USDT' } },
    ]),
  );

  await firstValueFrom(transferFuturesMargin({ position_id, amount: '10', direction: 'in', coin: 'USDT' }));
  const marginOf = (position?: FuturesPosition) => Number(position?.isolatedMargin);
  await waitFor(() => expect(marginOf(live.result.current) - marginOf(currentPosition)).toBeCloseTo(10, 6));

  // `true` starts loading, as pages do when the list is visible.
  const moved = renderHook(() => useMarginTransfers(position_id, true));
  await waitFor(() => expect(moved.result.current.listData).toMatchObject([{ coin: 'USDT', amount: '10' }]));

  // Closes the position.
  await order({
    side: 'SELL',
    type: 'MARKET_QTY',
    amount: currentPosition.positionQuantity,
    position_side: 'LONG',
  });
  const ended = renderHook(() => usePositionHistory({ symbol: 'BTC.PERP/USDT' }));
  await waitFor(() => expect(ended.result.current.listData?.[0]).toMatchObject({ position_id }));
  const shown = { position_id, isHistory: true };
  const { result } = renderHook(() => usePositionCashflow(shown).data?.find(({ type }) => type === 'fee'));
  await waitFor(() => expect(Number(result.current?.coins[0]?.amount)).toBeLessThan(0));
  const flows = renderHook(() => useCashflows([{ position_id }], { isHistory: true })).result;
  await waitFor(() => expect(flows.current(position_id)).toBeDefined());
  expect(flows.current('another')).toBeUndefined();
  const cost = costOf(flows.current(position_id) ?? [], 'USDT');
  expect(cost.toFixed()).toBe(result.current?.coins[0]?.amount);
});

test('loads the daily profit of a week, with the price changes of a coin', async () => {
  syncServerTime(Date.UTC(2026, 5, 1, 12));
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

test('updates all pages after the user has applied for the demo currency', async () => {
  // Any key, such as "page", turns on the request. Without one, the hook only returns what another has loaded.
  const asking = renderHook(() => useApplyVirtualCoin('page'));
  const other = renderHook(() => useApplyVirtualCoin());
  await waitFor(() => expect(asking.result.current).toMatchObject({ isApplied: false, loading: false }));
  const outcome = await act(() => asking.result.current.applyVirtualCoin(() => {}));
  expect(outcome.status).toBe('accepted');
  await waitFor(() => expect(asking.result.current.isApplied).toBe(true));
  expect(other.result.current.isApplied).toBe(true);
});
