import { beforeEach, expect, test } from 'vitest';
import type { FormatNum } from '@/base/texts/numbers';
import { checkStopLossRisk } from '@/bot/change/money/reinvest';
import { num, gridOf } from '@/bot/futuresGrid/gridsForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { adjustBody } from './adjustRequest';
import { priceRangeErrorText } from './futuresRangeProblem';
import { adjustWarningText } from './lossWarning';

beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

test('an adjustment sends only the fields of its type', () => {
  const range = { top: '2', bottom: '1', row: '5', condition: '3' };
  expect(adjustBody({ type: 'invest_in_trigger', quote_investment: '7', ...range }, '1.5')).toEqual({
    type: 'invest_in_trigger',
    quote_investment: '7',
    // Always sent, as it only enables `extra_margin_amount`.
    extra_margin: true,
    open_price: '1.5',
    condition: '3',
    condition_direction: '1',
  });
  // `condition_direction` is 1 if the trigger price is above the current price, which is the last argument, and -1 below it.
  expect(adjustBody({ type: 'invest_in_trigger', ...range }, '3.5')).toMatchObject({
    condition_direction: '-1',
  });
  const plain = adjustBody({ type: 'adjust_params', ...range, no_reset_investment: false }, '1.5');
  expect(plain).toMatchObject({ quote_investment: '0', row: 5, is_reinvest: false });
  expect(plain).not.toHaveProperty('no_reset_investment');
});

test('warns about the cost of a change: coins sold at a loss, or a worse entry price', () => {
  const grid = gridOf({ position: 2, position_open_price: 150, avg_open_price: 155 });
  /** Returns the warning, and the numbers that were formatted for it. */
  const warn = (estimate_position_after: string, entry: string, price: number) => {
    const numbers: string[] = [];
    const write: FormatNum = (value, options) => {
      const text = num(value, options);
      numbers.push(text);
      return text;
    };
    const after = { estimate_position_after, estimate_position_open_price_after: entry };
    return [adjustWarningText(grid, { check_result: true, ...after }, price, write), ...numbers];
  };
  // 0.5 coins are sold at 30 below their entry price.
  expect(warn('1.5', '150', 120)).toEqual(['grid_futures_adjust_warn_price_loss_long', '0.5', '15']);
  expect(warn('3', '160', 180)).toEqual(['grid_futures_adjust_warn_avg_loss_up', '160', '150']);
  // A difference that is rounded away causes no warning.
  expect(warn('3', '150.000000001', 180)).toEqual([undefined, '150', '150']);
  // No warning for a better entry price, or for coins that are sold at a profit.
  expect(warn('3', '140', 120)).toEqual([undefined]);
  expect(warn('1', '150', 180)).toEqual([undefined]);
  // No warning for the entry price of a new short position.
  expect(warn('-1', '180', 180)).toEqual([undefined]);
});

test.each([
  // The default grid has the same range.
  [{ top: '200', bottom: '100', row: '11' }, 'grid_adjust_params_trading_params_equal'],
  [{ top: '100', bottom: '200', row: '11' }, 'trade_bottom_need_lower_than_high'],
  [{ top: '200', bottom: '100', row: '1' }, 'grid_count_range_wrong'],
  // No error while a field is empty.
  [{ top: '200', bottom: '100', row: '' }, ''],
  [{ top: '210', bottom: '100', row: '12' }, ''],
])('validates the new range %o', (range, text) =>
  expect(priceRangeErrorText(gridOf({}), range, { profitPerGrid: [1] })).toBe(text),
);

test.each([
  ['100', 'grid_error_no_fee'],
  // Has no traded price, and so no profit per grid, whatever the fee.
  ['0', 'grid_adjust_params_trading_params_price_equal_zero'],
])('explains why the profit per grid is unknown from a lowest price of %s', (bottom, text) => {
  const range = { top: '210', bottom, row: '12' };
  expect(priceRangeErrorText(gridOf({}), range, { profitPerGrid: undefined })).toBe(text);
});

test.each<[string, number, string | undefined, boolean]>([
  // After reinvesting, the profit starts near 0: stops down to −1% of the investment would close the grid.
  ['profit_ratio', -0.01, '100', true],
  ['profit_ratio', -0.05, '100', false],
  // 0 means that there is no stop.
  ['profit_ratio', 0, '100', false],
  ['profit_amount', -0.5, '100', true],
  ['profit_amount', -5, '100', false],
  ['profit_amount', -0.5, undefined, false],
  ['price', 90, '100', false],
])(
  'after reinvesting, a stop of type %s at %s with the investment %s would close the grid: %s',
  (type, stop, actualInvestment, isRisk) =>
    expect(
      checkStopLossRisk({
        checkInfo: { check_result: true },
        innerOrder: gridOf({ loss_stop: stop, loss_stop_type: type }),
        actualInvestment,
      }),
    ).toBe(isRisk),
);
