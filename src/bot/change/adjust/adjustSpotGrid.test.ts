import { expect, test } from 'vitest';
import { gridForTests } from '@/bot/grid/gridForTests';
import { formOf } from '@/bot/grid/runningGrid';
import { planAdjustment, rangeProblem } from './adjustSpotGrid';
import { expectedLoss } from './expectedLoss';

/** It trades between 100 and 200, and has paid 180 for each of its coins. */
const running = { low: 100, high: 200, number: 3, baseAmount: 2, quoteAmount: 200, cost: 180 };

test.each([
  [{}, 'grid_adjust_params_trading_params_equal'],
  [{ count: '1' }, 'grid_count_range_wrong'],
  [{ count: '501' }, 'grid_count_range_wrong'],
  [{ bottom: '0' }, 'grid_adjust_params_trading_params_price_equal_zero'],
  [{ bottom: '250' }, 'trade_bottom_need_lower_than_high'],
  // Fees eat what is earned between lines that lie so close.
  [{ top: '101', count: '400' }, 'grid_error_profit_per_grid_is_zero'],
  [{ top: '220' }, undefined],
  [{ top: '220', fee: '' }, 'grid_error_no_fee'],
  [{ top: '220', invest: 'NaN' }, 'error_code_FIGURE_UNKNOWN'],
])('%j: %s', (range, problem) => {
  expect(rangeProblem({ ...gridForTests, fee: 0.001, ...range }, running, 500)).toBe(problem);
});

test.each([
  // 500 × 1.05 is more than 2 × 150 + 200.
  ['500', '25'],
  ['476', '0'],
])('a range that takes %s lacks %s', (least, missing) => {
  const answer = { result: false, reason: 'INSUFFICIENT_INVEST', min_quote_investment: least };
  expect(planAdjustment(gridForTests, running, answer).missing).toBe(missing);
});

test.each([
  ['TOO_MANY_GRIDS', 'running_refused'],
  ['', 'gf_futures_check_default_error_msg'],
])('any other refusal is told: %j', (reason, text) => {
  expect(() => planAdjustment(gridForTests, running, { result: false, reason })).toThrow(text);
});

test('a lower range is advised against where it sells below cost', () => {
  const lower = { ...gridForTests, bottom: '50' };
  const answer = { result: true, min_quote_investment: '10' };
  expect(planAdjustment(lower, running, answer).advised).toEqual({ top: '200', bottom: '100', row: '3' });
  expect(planAdjustment(lower, { ...running, cost: 100 }, answer).advised).toBeUndefined();
});

test('a grid that has lost is judged by what it still holds, not by what was put in', () => {
  // 1,000 dollars on 100 to 200, begun at 150; at 90 all of it is coins.
  const fallen = { gridType: 'arithmetic', trend: 'long', baseAmount: 7.4, quoteAmount: 0 } as const;
  const range = { bottom: '80', top: '200', row: '11' };
  const form = formOf({ orderType: 'grid_v5' }, fallen, gridForTests.symbol, range, '90', 0);
  const loss = expectedLoss(form, { baseAmount: fallen.baseAmount, cost: 135 });
  expect(Number(loss?.sold)).toBeCloseTo(0.67, 2);
  expect(Number(loss?.amount)).toBeCloseTo(30, 0);
});

test('coins that the new range has no use for are sold at once, the others later', () => {
  const coins = { baseAmount: 10, cost: 180 };
  // 1,000 lay 4 a line: 6 are sold now, at 150, and 4 later, at 175 on average.
  expect(expectedLoss(gridForTests, coins)).toEqual({ sold: '6', amount: '200', isOverall: true });
  expect(expectedLoss(gridForTests, { ...coins, cost: 160 })).toEqual({
    sold: '6',
    amount: '60',
    isOverall: false,
  });
  expect(expectedLoss(gridForTests, { ...coins, cost: 120 })).toBeUndefined();
  // All 4 are needed: none is sold now.
  expect(expectedLoss(gridForTests, { baseAmount: 4, cost: 160 })).toBeUndefined();
});
