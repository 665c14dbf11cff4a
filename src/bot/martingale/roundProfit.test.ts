/*
 * Checks that a `tp` of 0 falls back to the ratio 0.01, and that equal profits give one
 * percentage, not a range.
 */
import { expect, test } from 'vitest';
import { roundProfitText } from './roundProfit';

test.each([
  [{}, '1%'],
  [{ price_scale_param: '0.02' }, '1%'],
  [{ price_scale_param: { data: [{ tp: '0' }, { tp: '0.03' }] } }, '1% – 3%'],
  [{ price_scale_param: { data: [{ tp: '0.03' }, { tp: '0.03' }] } }, '3%'],
])('shows the take-profit of the orders in %j as %s', (steps, text) => {
  expect(roundProfitText({ take_profit_ratio: '0.01', ...steps })).toBe(text);
});
