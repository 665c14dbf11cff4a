import { expect, test } from 'vitest';
import { gridForTests } from '@/bot/grid/gridForTests';
import { planAdjustment } from './adjustmentPlan';
import { spotRangeProblem } from './spotRangeProblem';

/** The form when it opens: it contains the current range. */
const form = { ...gridForTests, top: '200', bottom: '100', count: '3', currentPrice: 150 };
/** Trades between 100 and 200, with an average purchase price of 180. */
const running = { low: 100, high: 200, number: 3, baseAmount: 2, quoteAmount: 200, cost: 180 };

test.each([
  // The current range.
  [{}, 'grid_adjust_params_trading_params_equal'],
  [{ count: '1' }, 'grid_count_range_wrong'],
  [{ count: '501' }, 'grid_count_range_wrong'],
  [{ bottom: '0' }, 'grid_adjust_params_trading_params_price_equal_zero'],
  [{ bottom: '250' }, 'trade_bottom_need_lower_than_high'],
  // Fees exceed the profit between levels that are so close.
  [{ top: '101', count: '400' }, 'grid_error_profit_per_grid_is_zero'],
  [{ top: '220' }, undefined],
  [{ top: '220', fee: '' }, 'grid_error_no_fee'],
  [{ top: '220', invest: 'NaN' }, 'error_code_FIGURE_UNKNOWN'],
  // Expected are text ids, as only tests of views load the texts.
])('a new range with %j results in %s', (range, problem) => {
  // At most 500 levels are allowed.
  expect(spotRangeProblem({ ...form, fee: 0.001, ...range }, running, 500)).toBe(problem);
});

test.each([
  // With a reserve of 5%, 500 becomes 525: 25 more than the grid's value of 2 × 150 + 200.
  ['500', '25'],
  ['476', '0'],
])('a range that requires %s lacks %s', (minInvestment, missing) => {
  const response = { result: false, reason: 'INSUFFICIENT_INVEST', min_quote_investment: minInvestment };
  expect(planAdjustment(form, running, response).missing).toBe(missing);
});

test.each([
  ['TOO_MANY_GRIDS', 'running_refused'],
  ['', 'gf_futures_check_default_error_msg'],
])('shows the text of any other rejection: %j', (reason, text) => {
  expect(() => planAdjustment(form, running, { result: false, reason })).toThrow(text);
});

test('advises against a lower range that would sell below cost', () => {
  const lower = { ...form, bottom: '50' };
  const response = { result: true, min_quote_investment: '10' };
  // The advised range keeps the current lower limit of 100.
  expect(planAdjustment(lower, running, response).advised).toEqual({ top: '200', bottom: '100', row: '3' });
  expect(planAdjustment(lower, { ...running, cost: 100 }, response).advised).toBeUndefined();
  // Between 100 and 90 there is no range, and between 100 and 101 the fees exceed the profit.
  for (const range of [{ top: '90' }, { top: '101', count: '100', fee: 0.001 }])
    expect(planAdjustment({ ...lower, ...range }, running, response).advised).toBeUndefined();
});
