import { expect, test } from 'vitest';
import { profitOf } from './profitForTests';

// Name, type, record, expected values, and differences from the default state, price and quote coin.
test.each<[string, string, object, object, object?]>([
  [
    'an arbitrage',
    'fsa',
    {
      swap_base: 'BTC.PERP',
      swap_quote: 'USDT',
      spot_open_price: 98,
      spot_position: 2,
      swap_open_price: 100,
      swap_position: -2,
      grid_profit: 5,
      investment: 200,
      spot_fee: 1,
      swap_fee: 0,
      spot_realized_pnl: 0,
      swap_realized_pnl: 0,
    },
    // 2 × (100 − 98) − 2 × (101 − 100). The total adds the grid profit of 5 and subtracts the fee of 1.
    { unRealizedProfit: 2, accumulatedFee: -1, totalProfit: 6, totalProfitPercent: 3 },
  ],
  [
    'an arbitrage whose perpetual has a price of 0',
    'fsa',
    {
      swap_base: 'ETH.PERP',
      swap_quote: 'USDT',
      spot_open_price: 98,
      spot_position: 2,
      swap_open_price: 100,
      swap_position: -2,
      investment: 200,
    },
    { unRealizedProfit: NaN },
  ],
])('calculates the profit of %s', (_, type, data, expected, overrides) => {
  expect(profitOf(type, data, overrides)).toMatchObject(expected);
});
