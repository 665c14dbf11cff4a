/*
 * Tests which price change `TickerRate` displays for lines and candles, and how it derives the
 * change of a line. The ticker is mocked with a latest price of 110 and a daily change of 2%,
 * while each test mocks the first candle of the line. A result of 10% therefore comes from the
 * candle, and 2% from the ticker.
 */
import { render, screen } from '@testing-library/react';
import { NEVER, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import type { Candle, KlineData } from '@/market/chart/candles/Candle';
import { QuotationService } from '@/market/chart/candles/QuotationService';
import { ChartStyleEnum } from '@/market/chart/ChartStyleEnum';
import { Interval } from '@/market/chart/Interval';
import { toKlineInterval } from '@/market/chart/klineInterval';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { changeChartView } from '@/market/screens/coin/chart/chartView';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { TickerRate } from './TickerRate';

vi.mock(import('@/market/ticker/useDisplayedTicker'));
// The request for the first price is enabled only while the page is active, so without this mock
// it would depend on the navigation state.
vi.mock(import('@/base/activity/usePageActive'), () => ({
  usePageFocused: () => true,
  usePageActive: () => true,
}));

/**
 * `close` of the first candle is the only candle value that `TickerRate` reads, hence the cast.
 */
const klineFrom = (close: number): KlineData => ({
  data: [{ close } as Candle],
  hasMore: false,
  quote: 'USDT',
  interval: toKlineInterval(Interval.day),
});
/** Mocks the first price of the line. Without a price, the request stays pending. */
const mockFirstPrice = (close?: number) =>
  vi.spyOn(QuotationService, 'getKlineData').mockReturnValue(close ? of(klineFrom(close)) : NEVER);

beforeEach(() => {
  setDependenciesForTests('http://localhost');
  // 2% in the last 24 hours.
  const ticker = { latest: 110, changePercent: 0.02 } as ReturnType<typeof useDisplayedTicker>;
  vi.mocked(useDisplayedTicker).mockReturnValue(ticker);
  // The chart view is shared between tests, and the first one switches it to candles. Without this
  // reset, the later tests would get the daily change.
  changeChartView({ chartStyle: ChartStyleEnum.line, timelineRange: Interval.month });
});

test('shows the change over the time span of a line, or over 24 hours for candles', async () => {
  mockFirstPrice(100);
  const { rerender } = render(<TickerRate symbolInfo={pairForTests('A.PERP/USDT')} />);
  // From 100 to 110.
  expect(await screen.findByText('+10.00%')).toBeTruthy();
  expect(screen.getByText('1M')).toBeTruthy();

  changeChartView({ chartStyle: ChartStyleEnum.candle });
  rerender(<TickerRate symbolInfo={pairForTests('A.PERP/USDT')} />);
  expect(await screen.findByText('+2.00%')).toBeTruthy();
});

test('inverts the first price of a coin-margined pair', async () => {
  // The mocked ticker already returns the displayed price, so only the candle's price is inverted.
  // Without that, the change would be 110 ÷ 0.01 − 1, which is 10999 instead of 0.1.
  mockFirstPrice(0.01);
  const options = { futuresMode: GridFuturesMode.coin_m };
  render(<TickerRate symbolInfo={pairForTests('USDT.PERP/A', { options })} />);
  // From 1 ÷ 0.01 = 100 to 110.
  expect(await screen.findByText('+10.00%')).toBeTruthy();
});

test('does not use the first price of the previous pair', async () => {
  mockFirstPrice(100);
  const { rerender } = render(<TickerRate symbolInfo={pairForTests('B.PERP/USDT')} />);
  await screen.findByText('+10.00%');
  mockFirstPrice();
  rerender(<TickerRate symbolInfo={pairForTests('C.PERP/USDT')} />);
  // Checks right after the render, without waiting, so that even a brief display of the old
  // +10.00% would fail.
  expect(screen.getByText('--')).toBeTruthy();
});
