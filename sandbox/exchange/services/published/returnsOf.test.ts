/*
 * Runs small charts through `returnsOf` and checks that deposits, withdrawals and recoveries leave
 * the maximum drawdown right.
 */
import { expect, test } from 'vitest';
import { returnsOf } from './returnsOf';

// Each point of the charts is an investment and the total profit so far.
test.each([
  [
    'a withdrawal is no drawdown',
    [
      [3400, 0],
      [3400, 34],
      [3000, 34],
      [3000, 34],
    ],
    '0.000000',
  ],
  [
    'a deposit does not hide a drawdown',
    [
      [1000, 0],
      [1000, -100],
      [9000, -100],
    ],
    '0.100000',
  ],
  [
    'the drawdown is measured from the highest value',
    [
      [100, 0],
      [100, 100],
      [100, 0],
      [100, 50],
    ],
    '0.500000',
  ],
])('%s', (_what, points, drawdown) => {
  // Without extra margin, capital is the investment plus earlier profit. In the third case, the
  // value goes 1, 2, 1, 1.5, so the drawdown is 1 - 1/2.
  const chart = points.map(([investment, profit]) => ({
    investment: String(investment),
    extra_margin: '0',
    total_profit: String(profit),
    quote_price: '1',
  }));
  expect(returnsOf(chart)).toMatchObject({ drawdown });
});
