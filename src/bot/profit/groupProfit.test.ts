import { expect, test } from 'vitest';
import { profitOf } from './profitForTests';

// Prices in `profitForTests`: BTC costs 100 USDT, and ETH 10 USDT or 0.1 BTC. DOGE has no price.

test('values a group in its own coin, and counts only running bots', () => {
  const sub = {
    order_status: 'open',
    quote: 'BTC',
    quote_type_investment: 50,
    // Price of BTC when the bot started. It has doubled, and with it all amounts from the start: the margin of 5 USDT is worth 10.
    open_quote_price: 50,
    dynamic_margin: '5',
  };
  const group = {
    quote_type: 'USDT',
    group_sub_types: ['future_grid_v4'],
    quote_type_investment: 50,
    sub_order_list: [
      {
        ...sub,
        // Two ETH were sold for 10 USDT each, which are worth 20 now. To buy one back costs 10: a profit of 2 × 10.
        position_list: [{ base: 'ETH', qty: -2, avg_price: 10 }],
        current_portfolio_list: [{ base: 'USDT', amount: 50 }],
      },
      { ...sub, order_status: 'closed' },
    ],
  };
  // The balance of 50 and the position's profit of 20, minus the investment of 50 and the margin of 10.
  expect(profitOf('order_group', group)).toMatchObject({
    sub_order_list: [{ positionValue: 20, totalProfit: 10 }],
    totalProfit: 10,
    totalProfitPercent: 20,
  });
});

test('values a group in another coin than USDT. Its profit is unknown if the price of one coin is missing', () => {
  const sub = {
    order_status: 'open',
    quote: 'USDT',
    quote_type_investment: 2,
    position_list: [{ base: 'BTC.PERP', qty: 1, avg_price: 100 }],
    current_portfolio_list: [
      { base: 'USDT', amount: 150 },
      { base: 'ETH', amount: 10 },
    ],
  };
  const unknown = { ...sub, current_portfolio_list: [{ base: 'DOGE', amount: 1 }] };
  const groupOf = (...bots: object[]) =>
    profitOf('order_group', { quote_type: 'BTC', quote_type_investment: 2, sub_order_list: bots });
  const groupWithProfit = groupOf(sub);
  // The value of the perpetual, not its profit: 101 USDT, with BTC at 100 USDT.
  expect(groupWithProfit).toMatchObject({ sub_order_list: [{ positionValue: 1.01 }] });
  // The perpetual's profit of 0.01 BTC, plus 1.5 and 1 BTC for the coins, minus the investment of 2.
  expect(Number(groupWithProfit.totalProfit)).toBeCloseTo(0.51);
  expect(groupOf(sub, unknown)).toMatchObject({ totalProfit: NaN, totalProfitPercent: NaN });
});

test.each([
  // 10 + 2 × 100 + 2 × 70, minus the investment of 280.
  ['with all prices', [{ base: 'BTC', amount: 2 }], { totalProfit: 70, totalProfitPercent: 25 }],
  ['with a missing price', [{ base: 'DOGE', amount: 2 }], { totalProfit: NaN, totalProfitPercent: NaN }],
])('values a group of earn products by its coins: %s', (_, coins, expected) => {
  const sub = { currency: 'USDT', quote: 'USDT', current_portfolio_list: [{ base: 'USDT', amount: 10 }] };
  const group = {
    quote_type: 'USDT',
    group_sub_types: ['dual_auto'],
    quote_type_investment: 280,
    sub_order_list: [
      { ...sub, current_portfolio_list: [...sub.current_portfolio_list, ...coins] },
      // This one was closed at 70.
      { ...sub, stop_run_price: 70, current_portfolio_list: [{ base: 'BTC', amount: 2 }] },
    ],
  };
  const groupWithProfit = profitOf('order_group', group);
  expect(groupWithProfit).toMatchObject(expected);
});

test.each(['dual_auto', 'grid_v5'])('the profit of a group of %s without any bot is unknown', (type) => {
  const group = { quote_type: 'USDT', group_sub_types: [type], quote_type_investment: 280 };
  expect(profitOf('order_group', group)).toMatchObject({ totalProfit: NaN });
});

test('values a group with an earn product and a grid', () => {
  const coins = [{ base: 'BTC', amount: 1 }];
  const group = {
    quote_type: 'USDT',
    group_sub_types: ['dual_auto', 'grid_v5'],
    quote_type_investment: 180,
    sub_order_list: [
      { currency: 'USDT', quote: 'USDT', order_status: 'open', current_portfolio_list: coins },
      { quote: 'USDT', order_status: 'open', quote_type_investment: 90, current_portfolio_list: coins },
    ],
  };
  // Two coins at 100, minus the investment of 180.
  expect(profitOf('order_group', group)).toMatchObject({ totalProfit: 20 });
});
