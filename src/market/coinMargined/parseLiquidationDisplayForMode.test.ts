/*
 * Checks that liquidation prices swap sides when inverted, and that zero and missing prices stay
 * distinct.
 */
import { expect, test } from 'vitest';
import { parseLiquidationDisplayForMode } from './parseLiquidationDisplayForMode';

test('inverts the liquidation prices of a coin-margined pair, so that the upper and the lower one change places', () => {
  // 1 ÷ 0.00002 = 50,000 becomes `up`, and 1 ÷ 0.00004 = 25,000 becomes `down`.
  const traded = { liquidationUp: '0.00004', liquidationDown: '0.00002', precision: 0 };
  expect(parseLiquidationDisplayForMode({ ...traded, mode: 'coin_margin' })).toEqual({
    up: '50000',
    down: '25000',
  });
  // 0 means that the grid can't be liquidated in that direction.
  expect(parseLiquidationDisplayForMode({ mode: 'coin_margin', liquidationDown: 0 })).toEqual({
    up: '0',
    down: '',
  });
});
