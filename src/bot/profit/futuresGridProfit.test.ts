import { expect, test } from 'vitest';
import { futuresGrid } from './futuresGridForTests';
import { profitOf } from './profitForTests';

// Name, type, record, expected values, and differences from the default state, price and quote coin.
test.each<[string, string, object, object, object?]>([
  [
    'a short futures grid',
    'future_grid_v4',
    futuresGrid,
    // 520 + 2 × (110 − 100) + 10 withdrawn, minus the investment of 500.
    { totalProfit: 50, gridProfit: 30, unRealizedProfit: 20, total_profit_percentage: 10 },
  ],
  [
    'a futures grid with a reduced position and reinvested profit',
    'future_grid_v4',
    { ...futuresGrid, profit_reduce: 7, profit_reinvest: 4 },
    // 50 + 7 + 4, as reinvested profit is part of the investment. The 7 are neither grid profit nor open.
    { totalProfit: 61, gridProfit: 30, unRealizedProfit: 24, totalProfitPercent: 12.2 },
  ],
  [
    'a closed futures grid',
    'future_grid_v4',
    { ...futuresGrid, unlock_quote_amount: 400, quote_amount_sell: 150 },
    // 400 + 150 + 10 withdrawn, minus the investment of 500.
    { totalProfit: 60 },
    { status: 'closed' },
  ],
  [
    'a locked grid whose quote coins were sold',
    'future_grid_v4',
    {
      ...futuresGrid,
      locked_order: true,
      unlock_quote_amount: 0,
      quote_amount_sell: 0,
      unlock_usdt_amount: 1100,
      closed_quote_price: 2,
    },
    // 1,100 dollars at 2 dollars per coin, + 10 withdrawn, minus the investment of 500.
    { totalProfit: 60, unRealizedProfit: 30 },
    { status: 'closed' },
  ],
  [
    'a futures grid paid by a bonus',
    'future_grid_v4',
    { ...futuresGrid, investment_from: 'FUTURE_GRID_BONUS', quote_amount_before_sell: 510 },
    // The released funds lack the bonus, so those before the sale count: 510 + 10 withdrawn, minus the investment of 500.
    { totalProfit: 20 },
    { status: 'closed' },
  ],
  [
    'a futures grid paid by a bonus that has lost a part of it',
    'future_grid_v4',
    { ...futuresGrid, investment_from: 'FUTURE_GRID_BONUS', quote_amount_before_sell: 400 },
    // The exchange covers the loss.
    { totalProfit: 0, totalProfitPercent: 0, unRealizedProfit: -30 },
    { status: 'closed' },
  ],
  [
    'a futures grid that was never funded',
    'future_grid_v4',
    { ...futuresGrid, reason_by: 'not_enough_balance_when_lock' },
    // `unRealizedProfit` is the total minus the grid profit of 30.
    { totalProfit: 0, unRealizedProfit: -30 },
    { status: 'canceled' },
  ],
  [
    'a futures grid without a position',
    'future_grid_v4',
    // The margin of 520 + 10 withdrawn, minus the investment of 500.
    { ...futuresGrid, position: 0, position_open_price: null },
    { totalProfit: 30 },
  ],
])('calculates the profit of %s', (_, type, data, expected, overrides) => {
  expect(profitOf(type, data, overrides)).toMatchObject(expected);
});
