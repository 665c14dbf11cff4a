/*
 * Checks `actionFor` with a table of expected action, benefit and credits.
 */
import { expect, test } from 'vitest';
import { actionFor } from './loungePass';

/** `cur_exchange_times` counts the user's redemptions: a redeemed pass can be used. */
const equityOf = (cur_exchange_times: number, need_points = 100) => ({
  equity_id: 'PRIORITY_PASS',
  need_points,
  cur_exchange_times,
});
// A redeemed pass needs no credits. 100 and 99 lie on both sides of the price, and a price of NaN
// blocks redeeming because comparisons with NaN are false.
test.each([
  ['showCode', equityOf(1), undefined],
  ['redeem', equityOf(0), 100],
  [undefined, equityOf(0), 99],
  [undefined, equityOf(0), undefined],
  [undefined, equityOf(0, Number.NaN), 500],
  [undefined, undefined, 500],
])('allows the action %s for %o with %s credits', (action, equity, points) =>
  expect(actionFor(equity, points)).toBe(action),
);
