import { expect, test } from 'vitest';
import { tpslAvailableCheck } from './stops';

const prices = {
  profit_stop_type: 'price',
  loss_stop_type: 'price',
  // The take-profit.
  trailing: 110,
  // The stop-loss. Grids without a trend have another one above the range, `stopHigh`.
  stop: 90,
  stopHigh: 120,
} as const;
const short = { ...prices, trailing: 80, stop: 90 };

// Expected: whether the price has not passed the take-profit, and the same for the stop-loss. The take-profit of grids without a
// trend is never checked.
test.each([
  ['long', prices, 100, [true, true]],
  ['long', prices, 115, [false, true]],
  ['long', prices, 85, [true, false]],
  ['short', short, 95, [true, false]],
  ['short', short, 79, [false, true]],
  ['no_trend', prices, 125, [true, false]],
  ['no_trend', prices, 85, [true, false]],
  // With an unknown price, or a take-profit that isn't a price, nothing counts as passed.
  ['long', prices, 0, [true, true]],
  ['long', { ...prices, profit_stop_type: 'profit_ratio' } as const, 115, [true, true]],
])(
  'checks whether the price has not passed the stops of a %s grid, %o, at %d: %o',
  (trend, order, currentPrice, ahead) => {
    const { tpAvailable, slAvailable } = tpslAvailableCheck({ currentPrice, order, trend });
    expect([tpAvailable, slAvailable]).toEqual(ahead);
  },
);
