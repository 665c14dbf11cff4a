import { expect, test } from 'vitest';
import { profitOf } from './profitForTests';

// Prices in `profitForTests`: BTC costs 100 USDT, and ETH 10 USDT or 0.1 BTC. DOGE has no price.

// Name, type, record, expected values, and differences from the default state, price and quote coin.
test.each<[string, string, object, object, object?]>([
  [
    'a rebalance that contains its quote coin',
    'smart_rebalance',
    {
      total_invest: 200,
      current_quote_amount: 5,
      portfolio: [
        { base: 'BTC', current_base_amount: 1 },
        { base: 'ETH', current_base_amount: 10 },
        { base: 'USDT', current_base_amount: 20 },
      ],
    },
    // While a portfolio runs, `unRealizedProfit` is the value of its coins: 100 + 10 × 10 + 20. The total profit adds the balance
    // of 5, and deducts the investment of 200.
    { unRealizedProfit: 220, totalProfit: 25 },
  ],
  [
    'a martingale whose price is unknown',
    'martingale',
    { total_invest: 100, profit: 3, coins: [{ base: 'DOGE', current_base_amount: 9 }] },
    { totalProfit: NaN },
  ],
  [
    'a closed martingale without funds',
    'martingale',
    { total_invest: 100, profit: 0, current_quote_amount: 0, coins: [] },
    { totalProfit: -100, totalProfitPercent: -100 },
    { status: 'closed' },
  ],
  [
    'a closed martingale without holdings of a coin that has no price',
    'martingale',
    {
      total_invest: 100,
      profit: 0,
      current_quote_amount: 90,
      coins: [
        { base: 'ETH', current_base_amount: 2, close_price: 10 },
        { base: 'DOGE', current_base_amount: 0 },
      ],
    },
    { totalProfit: 10 },
    { status: 'closed' },
  ],
  [
    'a closed rebalance that has sold a coin without a price',
    'smart_rebalance',
    {
      total_invest: 100,
      profit: 0,
      closed_quote_amount: 110,
      portfolio: [{ base: 'DOGE', close_base_amount: 0 }],
    },
    { totalProfit: 10 },
    { status: 'closed' },
  ],
  [
    'a martingale with profit in BTC',
    'martingale',
    {
      total_invest: 1,
      profit: 0,
      current_quote_amount: 0,
      coins: [{ base: 'ETH', current_base_amount: 12 }],
    },
    // 12 × 0.1 BTC, minus the investment of 1.
    { totalProfit: 0.2 },
    { quote: 'BTC' },
  ],
  [
    'a futures trade that loses its whole investment',
    'futures_smart_trade',
    {
      quote_invest: 100,
      quote_amount: 0,
      transfer_in: 0,
      transfer_out: 0,
      portfolio: [
        { base: 'BTC', qty_long: 10, qty_short: 0, amount_long: -3000, amount_short: 0, amount_settle: 0 },
      ],
    },
    // 10 × 100 − 3,000. The total loss is limited to the investment.
    { unRealizedProfit: -2000, totalProfit: -100, totalProfitPercent: -100 },
  ],
])('calculates the profit of %s', (_, type, data, expected, overrides) => {
  expect(profitOf(type, data, overrides)).toMatchObject(expected);
});
