/*
 * Checks that the comparison chart draws lines only when both the account's returns and the coin's
 * candles are there, by rendering the card and looking at the chart's SVG paths.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { BenchmarkDay } from '@/futures/records/coinBenchmark';
import type { ProfitDay } from '@/futures/records/profitDays';
import { day, second } from '@/network/clock/spans';
import { CoinComparison } from './CoinComparison';

// Days have their time in seconds, candles in milliseconds.
const days = [1, 2, 3].map((dayNumber) => ({
  time: (dayNumber * day) / second,
  amount: '1',
  daily_pnl_yield: '0.01',
}));
/**
 * The same three days as above, so each day has its candle.
 */
const candles = [1, 2, 3].map((dayNumber) => ({
  time: dayNumber * day,
  open: 1,
  close: dayNumber,
  rate: dayNumber,
}));

// The second case removes the return from each day, the third passes no candles.
test.each([
  ['both', days, candles, true],
  ['the coin alone', days.map((one) => ({ ...one, daily_pnl_yield: undefined })), candles, false],
  ['the account alone', days, undefined, false],
])('draws the chart only if account and coin have data: %s', (_, own, benchmark, isDrawn) => {
  render(
    <CoinComparison
      days={own as unknown as ProfitDay[]}
      benchmark={benchmark as unknown as BenchmarkDay[]}
      coin="BTC"
      onChooseCoin={() => {}}
    />,
  );
  // The paths of a chart without lines are empty.
  const lines = Array.from(screen.getByRole('img').querySelectorAll('path'), (path) =>
    path.getAttribute('d'),
  );
  // A missing or empty `d` counts as not drawn; one filled path is enough for true.
  expect(lines.some(Boolean)).toBe(isDrawn);
});
