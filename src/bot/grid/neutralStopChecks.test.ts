/*
 * Checks stops of a neutral grid from 100 to 200 at a price of 150. The patterns match parts of
 * the text keys, which tell a conflict with the range from one with the current price.
 */
import { expect, test } from 'vitest';
import { checkNoTrendTpslForRunningOrder } from './neutralStopChecks';

const grid = { trend: 'no_trend', top: '200', bottom: '100', currentPrice: '150' };

test('the stop-losses of a neutral grid must be outside its range', () => {
  // Stops exactly at the limits are accepted.
  expect(checkNoTrendTpslForRunningOrder({ ...grid, stopLost: '100', stopLostHigh: '200' })).toBeUndefined();
  expect(checkNoTrendTpslForRunningOrder({ ...grid, stopLost: '101' })).toMatch(/sl_down_error/);
  expect(checkNoTrendTpslForRunningOrder({ ...grid, stopLostHigh: '199' })).toMatch(/sl_up_error/);
});

test('the stop-loss of a copy must be below the current price if the leader hides the range', () => {
  // Zeros count as no range. As a real lower limit, 0 would make the stop at 90 invalid.
  const copy = { ...grid, top: '0', bottom: '0' };
  expect(checkNoTrendTpslForRunningOrder({ ...copy, stopLost: '90' })).toBeUndefined();
  expect(checkNoTrendTpslForRunningOrder({ ...copy, stopLost: '160' })).toMatch(/sl_down_price/);
});

test('the take-profit of a neutral grid must be at least one trade, unless it is a profit', () => {
  expect(checkNoTrendTpslForRunningOrder({ ...grid, takeProfit: '0' })).toMatch(/no_trend_tp/);
  // Without `tpStopType`, the value counts as a number of trades.
  expect(
    checkNoTrendTpslForRunningOrder({ ...grid, takeProfit: '0', tpStopType: 'profit_ratio' }),
  ).toBeUndefined();
});
