/*
 * Checks the two validations that a new futures grid passes before its request is built:
 * `moneyProblem` for the investment and the balance, `shapeProblem` for the range, the trigger
 * price and the levels. Both return the first problem, or undefined if there is none.
 */
import { expect, test } from 'vitest';
import { moneyProblem, shapeProblem } from './futuresGridProblem';
import type { FuturesGridSettings } from './futuresGridRequest';
import { coinMarginedPair, grid, usdtPair } from './settingsForTests';

// Hedged grids (`hedging`) can't be liquidated, so they need no extra margin.
test('ignores the extra margin of a hedged grid when it checks the balance', () => {
  const limits = { symbol: coinMarginedPair, available: '100', minInvestment: '10', maxInvestment: '' };
  // With the extra margin, 90 + 50 = 140 exceeds the balance of 100. Without it, 90 is enough, so
  // only the direction decides the result.
  const problemOf = (tab: FuturesGridSettings['tab']) =>
    moneyProblem({ tab, invest: '90', extraMargin: '50' }, limits);
  expect(problemOf('hedging')).toBeUndefined();
  expect(problemOf('long')).toBeDefined();
});

// The current price is 90,000, and the range of `grid` ends at 80,000.
test.each([
  ['an empty range', { range: { bottom: '', top: '', row: '' } }, 'grid_error_range'],
  ['swapped limits', { range: { bottom: '3', top: '2', row: '5' } }, 'trade_bottom_need_lower_than_high'],
  ['a neutral grid outside the current price', { tab: 'no_trend' }, 'grid_futures_high_need_gt_cur_price'],
  [
    'a trigger price above the range',
    { tab: 'no_trend', trigger: '90000' },
    'grid_error_triggle_price_not_in_range',
  ],
  [
    'a trigger price below the range',
    { tab: 'no_trend', trigger: '100' },
    'grid_error_triggle_price_not_in_range',
  ],
  ['a trigger price within the range', { tab: 'no_trend', trigger: '50000' }, undefined],
  ['too many levels', { range: { ...grid.range, row: '501' } }, 'grid_count_range_wrong'],
  [
    'levels whose profit is below the fees',
    { range: { ...grid.range, row: '500' } },
    'grid_error_profit_per_grid_is_zero',
  ],
] satisfies [string, Partial<FuturesGridSettings>, string | undefined][])(
  'validates %s',
  (_, changes, problem) => {
    // A trigger price replaces the current price as the start of a neutral grid: 50000 passes
    // although the market is at 90000. The last two cases also fix the limit and the order of the
    // checks: 500 levels are allowed but earn too little, while 501 are reported as too many,
    // although their profit would be even smaller.
    expect(shapeProblem({ ...grid, ...changes }, { symbol: usdtPair, price: '90000', fee: '0.002' })).toBe(
      problem,
    );
  },
);
