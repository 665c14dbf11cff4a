import { expect, test } from 'vitest';
import { profitOf } from './profitForTests';

const spotGrid = {
  // None: the latest price of 100 counts, also after closing.
  closed_price: 0,
  total_cost: 1000,
  grid_profit: 30,
  profit_withdrawn: 10,
  base_amount: 5,
  quote_amount: 600,
};
const soldGrid = {
  ...spotGrid,
  close_sell_model: 'TO_USDT',
  base_amount_before_sell: 5,
  quote_amount_before_sell: 600,
  base_sell_price: 90,
  quote_sell_price: 1,
};

// Name, type, record, expected values, and differences from the default state, price and quote coin.
test.each<[string, string, object, object, object?]>([
  [
    'a running grid',
    'gridV4',
    spotGrid,
    // 5 × 100 + 600 + 10 withdrawn, minus the cost of 1,000.
    { totalProfit: 110, gridProfit: 30, unRealizedProfit: 80, totalProfitPercent: 11 },
  ],
  [
    'a running grid that will be sold into USDT',
    'gridV4',
    // It hasn't sold anything yet, so its selling prices aren't used.
    { ...soldGrid, quote_sell_price: 0 },
    { totalProfit: 110 },
  ],
  // Its coins were sold at 90.
  ['a closed grid that was sold into USDT', 'gridV4', soldGrid, { totalProfit: 60 }, { status: 'closed' }],
  // This type ignores the selling price: its coins count at 100.
  ['a closed grid of the latest type', 'grid_v5', soldGrid, { totalProfit: 110 }, { status: 'closed' }],
  [
    'a grid whose coins are being locked',
    'gridV4',
    { ...spotGrid, status: 'lockCurrency' },
    { totalProfit: 0 },
  ],
  [
    'a grid that waits for its trigger price with coins of the user',
    'grid_v5',
    { ...spotGrid, condition: 90, grid_profit: 0, profit_withdrawn: 0 },
    // 5 × 100 + 600. At the trigger price, the coins would be worth less, which is no profit of the grid.
    { totalProfit: 0, unRealizedProfit: 0, totalCost: 1100 },
  ],
  ['a grid without costs', 'gridV4', { ...spotGrid, total_cost: 0 }, { totalProfitPercent: 0 }],
  [
    'an older grid whose profit is in the base coin',
    'gridPro',
    {
      earn_coin: 'BTC',
      total_cost: 10,
      open_price: 90,
      latest_base_amount: 5,
      latest_quote_amount: 600,
      grid_profit: 200,
    },
    // 5 + 600 ÷ 100, minus the cost of 10. The grid profit is 200 ÷ 100.
    { totalProfit: 1, gridProfit: 2, unRealizedProfit: -1 },
  ],
  [
    'a closed grid whose pair has no price',
    'gridV3',
    { total_cost: 1000, closed_price: 100, latest_base_amount: 5, latest_quote_amount: 600 },
    { totalProfit: 100 },
    { status: 'closed', price: 0 },
  ],
  [
    'a closed grid with its closing price',
    'gridV4',
    { ...spotGrid, closed_price: 90 },
    { totalProfit: 60 },
    { status: 'closed', price: 150 },
  ],
  [
    'a closed grid without coins and closing price',
    'gridV4',
    // 1,050 + 10 withdrawn, minus the cost of 1,000.
    { ...spotGrid, closed_price: undefined, base_amount: 0, quote_amount: 1050 },
    { totalProfit: 60 },
    { status: 'closed' },
  ],
])('calculates the profit of %s', (_, type, data, expected, overrides) => {
  expect(profitOf(type, data, overrides)).toMatchObject(expected);
});
