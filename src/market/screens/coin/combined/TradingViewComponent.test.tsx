import { act, render } from '@testing-library/react';
import { useEffect } from 'react';
import { of } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import type { KlineData } from '@/market/chart/candles/Candle';
import { mergeKlineData } from '@/market/chart/candles/mergeKlineData';
import { QuotationService } from '@/market/chart/candles/QuotationService';
import { Interval } from '@/market/chart/Interval';
import type { DrawnChart } from '@/market/views/chart/KlineFrame';
import { minute } from '@/network/clock/spans';
import { TradingViewComponent } from './TradingViewComponent';

let displayed: KlineData | undefined;
const chart: DrawnChart = {
  update: (data) => {
    displayed = data;
  },
  push: (candle) => {
    if (displayed) displayed = mergeKlineData(displayed, { ...displayed, data: [candle] });
  },
  clearData: () => {
    displayed = undefined;
  },
  updateHandleLine: () => {},
  updateTrades: () => {},
};
/** Simulates that the chart was created again, without its candles. */
let reloadChart: () => void;
vi.mock('@/market/views/chart/KlineFrame', () => ({
  KlineFrame: ({ onReady }: { onReady: (ready: DrawnChart) => void }) => {
    useEffect(() => {
      reloadChart = () => onReady({ ...chart });
      reloadChart();
    }, [onReady]);
    return null;
  },
}));
afterEach(() => vi.useRealTimers());

test('loads the candles missed in the background, with a single request per coin', () => {
  vi.useFakeTimers({ now: 1000 * minute, toFake: ['Date'] });
  let tradedUntil = Number.POSITIVE_INFINITY;
  // Each response contains the last four candles, which replace the displayed ones.
  const request = vi.spyOn(QuotationService, 'getKlineData').mockImplementation(({ quote, interval }) => {
    const last = Math.min(Math.floor(Date.now() / minute) * minute, tradedUntil);
    const data = [3, 2, 1, 0].map((ago) => {
      const price = { open: 1, high: 1, low: 1, close: 1, volume: 1 };
      return { time: last - ago * minute, ...price };
    });
    return of({ data, quote, interval, hasMore: false });
  });
  const page = (latest: number) => (
    <TradingViewComponent
      base="A"
      quote="B"
      interval={Interval.minute}
      precision={2}
      latest={latest}
      height={1}
    />
  );
  const { rerender } = render(page(1));
  /** Sets the clock forward, passes a new price, and returns the minutes of the displayed candles. */
  const advance = (time: number, latest: number) => {
    vi.setSystemTime(Date.now() + time);
    act(() => rerender(page(latest)));
    return displayed?.data.map((candle) => candle.time / minute);
  };
  // The new price itself starts the next candle. Only a longer gap causes requests.
  expect(advance(minute, 2)).toEqual([997, 998, 999, 1000, 1001]);
  // Only the first load: the price of A in B is calculated from A/USDT and B/USDT, so each load sends two requests.
  expect(request).toHaveBeenCalledTimes(2);
  expect(advance(3 * minute, 3)).toEqual([1001, 1002, 1003, 1004]);
  expect(request).toHaveBeenCalledTimes(4);

  vi.setSystemTime(Date.now() + 3 * minute);
  act(() => reloadChart());
  expect(displayed?.data.map((candle) => candle.time / minute)).toEqual([1004, 1005, 1006, 1007]);

  // No trades from now on: the missing candles are requested once, and not again with each price.
  tradedUntil = Date.now();
  expect(advance(5 * minute, 4)?.at(-1)).toBe(1012);
  advance(1000, 5);
  expect(advance(minute, 6)?.at(-1)).toBe(1013);
  // Two more for the new chart, and two for the gap without trades.
  expect(request).toHaveBeenCalledTimes(8);
});
