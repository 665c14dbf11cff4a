/*
 * Checks that an estimate is split into position, orders and reserve, that the shares add up to 1,
 * and that an incomplete estimate gives no split.
 */
import { expect, test } from 'vitest';
import { estimatedSplit, sharesOf } from './estimatedSplit';
import type { TradeInfo } from './tradeInfo';

const info: TradeInfo = {
  min_investment: '10',
  max_investment: '1000',
  estimate_liquidation_price_up: '0',
  estimate_liquidation_price_down: '50',
};

// With a margin of 20 the total is 40 + 60 + 20 = 120, so the shares are 0.3333, 0.5 and the
// remainder 0.1667.
test.each([
  ['20', { position: 0.3333, orders: 0.5, margin: 0.1667 }],
  ['0', { position: 0.4, orders: 0.6, margin: 0 }],
])('the shares of an investment with a margin of %s add up to 1', (margin, shares) => {
  const split = estimatedSplit({
    ...info,
    estimate_position_occupy_margin: '40',
    estimate_order_occupy_margin: '59',
    estimate_fee: '1',
    estimate_extra_margin: margin,
  });
  // The fee of 1 counts as part of the orders.
  expect(split).toEqual({ position: '40', orders: '60', margin });
  expect(split && sharesOf(split)).toEqual(shares);
});

// The second call lacks only the extra margin, which is NaN then.
test('returns nothing if the server omits a part', () => {
  expect(estimatedSplit(info)).toBeUndefined();
  const trading = { estimate_position_occupy_margin: '40', estimate_order_occupy_margin: '59' };
  expect(estimatedSplit({ ...info, ...trading, estimate_fee: '1' })).toBeUndefined();
});
