/*
 * Checks which action a lounge pass offers: an exchange already made can be used, otherwise
 * credits must reach the price.
 */
import { expect, test } from 'vitest';
import { actionFor } from './loungePass';

const pass = (cur_exchange_times: number, need_points = 100) => ({
  equity_id: 'PRIORITY_PASS',
  need_points,
  cur_exchange_times,
});
// An unknown price, credit count or pass gives no action.
test.each([
  ['use', pass(1), undefined],
  ['redeem', pass(0), 100],
  [undefined, pass(0), 99],
  [undefined, pass(0), undefined],
  [undefined, pass(0, Number.NaN), 500],
  [undefined, undefined, 500],
])('%s is what can be done with %o and %s credits', (action, equity, points) =>
  expect(actionFor(equity, points)).toBe(action),
);
