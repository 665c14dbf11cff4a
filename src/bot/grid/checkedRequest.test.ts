import { expect, test } from 'vitest';
import { checkCommonParamsByLocal } from './checkedRequest';
import type { GridForm } from './gridForm';
import { gridForTests } from './gridForTests';

/** Returns the investment in the request, or the text id of the error. */
const resultOf = (form: GridForm) => {
  try {
    return checkCommonParamsByLocal(form).quote_total_investment;
  } catch (error) {
    return (error as { message: string }).message;
  }
};

// Levels at 100, 150 and 200, with a price of 150 and an investment of 1,000 dollars.
test.each<[string, Partial<GridForm>, string]>([
  ['an inverted range', { top: '100' }, 'trade_bottom_need_lower_than_high'],
  ['a single level', { count: '1' }, 'grid_count_range_wrong'],
  // Each step must cover the fees of two trades at 200, which are 0.4: 100 ÷ 0.4, plus 1.
  ['more levels than the fees allow', { count: '252', fee: 0.001 }, 'grid_count_range_wrong'],
  ["more levels than the user's VIP level allows", { count: '251', maxLines: 250 }, 'grid_count_range_wrong'],
  ['a range that is too narrow for two levels', { bottom: '199.9', fee: 0.001 }, 'grid_error_narrow'],
  ['an unknown fee', { fee: '' }, 'grid_error_no_fee'],
  ['an unknown price', { currentPrice: '' }, 'grid_error_no_price'],
  ['no investment', { invest: '0' }, 'grid_error_invest'],
  ['an investment above the balance', { quoteAvailable: '999.99' }, 'trade_error_balance_not_enough'],
  ['a take-profit that the price has passed', { takeProfitPrice: '140' }, 'grid_bullish_take_profit_error_2'],
  [
    'a take-profit below the trigger price',
    { takeProfitPrice: '155', triggerPrice: '160' },
    'grid_bullish_take_profit_error_3',
  ],
  // A valid take-profit must not hide an invalid stop-loss.
  [
    'a stop-loss above the price',
    { takeProfitPrice: '300', stopLostPrice: '160' },
    'grid_bullish_stop_loss_error_2',
  ],
])('rejects %s', (_what, change, problem) => expect(resultOf({ ...gridForTests, ...change })).toBe(problem));

test.each<[string, Partial<GridForm>]>([
  ['a valid form', {}],
  ['as many levels as the fees allow', { count: '251', fee: 0.001 }],
  ['an investment of the whole balance', { quoteAvailable: '1000' }],
  ['valid stops', { takeProfitPrice: '300', stopLostPrice: '90' }],
  // With this type, `stopLostPrice` is a profit instead of a price.
  ['a profit-based stop', { stopLostPrice: '900', slStopType: 'profit_amount' }],
])('accepts %s', (_what, change) => expect(resultOf({ ...gridForTests, ...change })).toBe('1000'));
