import { expect, test } from 'vitest';
import { futuresGrid } from './futuresGridForTests';
import { profitOf } from './profitForTests';

/** A closed side of a hedge with a profit of −30: 460 + 10 withdrawn, minus the investment of 500. */
const endedSide = {
  ...futuresGrid,
  status: 'canceled',
  position: 0,
  unlock_quote_amount: 460,
  quote_amount_sell: 0,
};

// Name, type, record, expected values, and differences from the default state, price and quote coin.
test.each<[string, string, object, object, object?]>([
  [
    'a hedge with one side',
    'future_hedge_grid',
    { long: futuresGrid },
    { totalProfit: 50, totalProfitPercent: 10 },
  ],
  [
    'a hedge with one closed side',
    'future_hedge_grid',
    { extra_margin: 0, long: futuresGrid, short: endedSide },
    // 50 for the running side, −30 for the closed one.
    { totalProfit: 20, totalCost: 1000, totalProfitPercent: 2, gridProfit: 60 },
  ],
  [
    'a hedge with one side that has lost more than its funds',
    'future_hedge_grid',
    { extra_margin: 100, long: { ...endedSide, unlock_quote_amount: -80 }, short: endedSide },
    // −570 for the long side, −30 for the short one. The cost of 1,000 doesn't include the extra margin.
    { totalProfit: -600, totalProfitPercent: -60 },
    { status: 'closed' },
  ],
  [
    'a hedge with two sides, one of which has released no funds',
    'future_hedge_grid',
    { extra_margin: 0, long: { ...endedSide, unlock_quote_amount: 0 }, short: endedSide },
    // A side can lose more than its own funds, and the server may omit such a loss, so the profit is unknown.
    { totalProfit: NaN, totalProfitPercent: NaN, totalCost: 1000 },
    { status: 'closed' },
  ],
  [
    'a hedge with a single side that has lost everything',
    'future_hedge_grid',
    { extra_margin: 0, long: { ...endedSide, unlock_quote_amount: 0 } },
    // 10 withdrawn, minus the investment of 500. Without a second side, no larger loss is possible.
    { totalProfit: -490, totalProfitPercent: -98 },
    { status: 'closed' },
  ],
])('calculates the profit of %s', (_, type, data, expected, overrides) => {
  expect(profitOf(type, data, overrides)).toMatchObject(expected);
});
