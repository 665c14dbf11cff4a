/*
 * Checks which alert values are refused at a given price, and how conditions for an inverted pair
 * are converted and restored. Each conversion row goes there and back, so lost digits show up as
 * well as wrong formulas.
 */
import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { toDisplayedCondition, toTradedCondition, validateCondition } from './reminderTypes';

// The limit of 100 for `fall` is a percentage, unrelated to the price of 100.
test.each([
  ['price_above', '101', undefined],
  ['price_above', '100', 'reminder_problem_above'],
  ['price_below', '99.5', undefined],
  ['price_below', '100', 'reminder_problem_below'],
  ['price_below', '0.000', 'reminder_problem_empty'],
  ['price_above', '', 'reminder_problem_empty'],
  ['rise', '250', undefined],
  ['fall', '99.9', undefined],
  ['fall', '100', 'reminder_problem_fall'],
] as const)('validates %s %j at a price of 100: %s', (type, value, problem) => {
  expect(validateCondition(type, value, 100)).toBe(problem);
});

test('accepts any price while the current one is unknown', () => {
  // Comparisons with NaN are false, so no price counts as already reached.
  expect(validateCondition('price_above', '1', Number.NaN)).toBeUndefined();
});

test.each([
  // The traded price is 1 ÷ the displayed one: a rise by 25% is a fall by 20%.
  ['price_above', '70000.3', 'price_below', /^0\.0000142856/],
  ['rise', '25', 'fall', /^20$/],
  ['rise', '150', 'fall', /^60$/],
  ['fall', '5', 'rise', /^5\.26315/],
] as const)('for coin-margined pairs, converts %s %s to %s', (type, value, traded, level) => {
  const pair = {
    ...pairForTests('USDT.PERP/BTC', { precision: 2 }),
    options: { futuresMode: GridFuturesMode.coin_m },
  };
  const tradedCondition = toTradedCondition(pair, { type, value });
  expect(tradedCondition).toEqual({ type: traded, value: expect.stringMatching(level) });
  // 1 ÷ 70000.3 is kept to 18 significant digits, so rounding its inverse to the pair's 2 decimals
  // gives 70000.3 again.
  expect(toDisplayedCondition(pair, tradedCondition)).toEqual({ type, value });
});
