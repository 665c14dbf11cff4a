import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { calcGridOrderProfit } from './calcGridOrderProfit';

const prices = new Map(
  Object.entries({
    'BTC/USDT': 100,
    'ETH/USDT': 10,
    'ETH/BTC': 0.1,
    'BTC.PERP/USDT': 101,
    'ETH.PERP/USDT': 0,
  }).map(([symbol, latest]) => [symbol, { latest }]),
);

/** The bot's records with their profit at a price: all fields whose names start with "exchange". */
const profitOf = (kind: string, data: object, { price = 100, status = 'open', quote = 'USDT' } = {}) => {
  const order = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: kind,
    base: 'BTC',
    quote,
    status,
    hm_order_data: data,
  });
  if (!order) throw new Error('no order');
  const botWithProfit = calcGridOrderProfit(order, price, prices);
  return Object.fromEntries(Object.entries(botWithProfit).filter(([name]) => name.startsWith('exchange')));
};

/** No withdrawn, reduced or reinvested profit. */
const untouched = { profit_withdrawn: 0, profit_reduce: 0, profit_reinvest: 0 };
const spotGrid = {
  ...untouched,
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
const futuresGrid = {
  ...untouched,
  total_cost: 500,
  quote_investment: 500,
  extra_margin: 0,
  margin_balance: 520,
  position: -2,
  position_open_price: 110,
  grid_profit: 30,
  profit_withdrawn: 10,
};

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
  // Unlike the previous one, it isn't valued at the selling price.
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
    // While a portfolio runs, `unRealizedProfit` is the value of its coins.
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
    'a closed grid without coins and closing price',
    'gridV4',
    // 1,050 + 10 withdrawn, minus the cost of 1,000.
    { ...spotGrid, closed_price: undefined, base_amount: 0, quote_amount: 1050 },
    { totalProfit: 60 },
    { status: 'closed' },
  ],
  [
    'a futures grid without a position',
    'future_grid_v4',
    // The margin of 520 + 10 withdrawn, minus the investment of 500.
    { ...futuresGrid, position: 0, position_open_price: null },
    { totalProfit: 30 },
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
])('calculates the profit of %s', (_, kind, data, expected, overrides) => {
  // The last field is the bot's record. `exchange`, the first one, is the name of the market.
  const [record] = Object.values(profitOf(kind, data, overrides)).toReversed();
  const found = Object.fromEntries(
    Object.keys(expected).map((name) => [name, Number(Number(record?.[name]).toFixed(9))]),
  );
  expect(found).toEqual(expected);
});

test('values a group in its own coin, and counts only running bots', () => {
  const sub = {
    order_status: 'open',
    quote: 'BTC',
    quote_type_investment: 50,
    open_quote_price: 80,
    dynamic_margin: '8',
  };
  const group = {
    quote_type: 'USDT',
    group_sub_types: ['future_grid_v4'],
    quote_type_investment: 50,
    sub_order_list: [
      {
        ...sub,
        position_list: [{ base: 'ETH', qty: -2, avg_price: 12 }],
        current_portfolio_list: [{ base: 'USDT', amount: 60 }],
      },
      { ...sub, order_status: 'closed' },
    ],
  };
  // The position is worth 2 × 0.1 BTC, with BTC at 100 USDT. It was sold at 12 USDT when BTC was at 80 USDT, which is 0.15 BTC
  // per ETH, so its profit is 0.1 BTC or 10 USDT. The margin of 8 USDT was 0.1 BTC then, which is 10 USDT now.
  // The total is 60 USDT plus the position's profit of 10, minus the investment of 50 and the margin of 10.
  expect(profitOf('order_group', group).exchangeGroupOrder).toMatchObject({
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
    profitOf('order_group', { quote_type: 'BTC', quote_type_investment: 2, sub_order_list: bots })
      .exchangeGroupOrder;
  const botWithProfit = groupOf(sub);
  // The value of the perpetual, not its profit: 101 USDT, with BTC at 100 USDT.
  expect(botWithProfit).toMatchObject({ sub_order_list: [{ positionValue: 1.01 }] });
  // The perpetual's profit of 0.01 BTC, plus 1.5 and 1 BTC for the coins, minus the investment of 2.
  expect(Number(botWithProfit?.totalProfit)).toBeCloseTo(0.51);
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
  const botWithProfit = profitOf('order_group', group).exchangeGroupOrder;
  expect(botWithProfit).toMatchObject(expected);
});

test.each(['dual_auto', 'grid_v5'])('the profit of a group of %s without any bot is unknown', (type) => {
  const group = { quote_type: 'USDT', group_sub_types: [type], quote_type_investment: 280 };
  expect(profitOf('order_group', group).exchangeGroupOrder).toMatchObject({ totalProfit: NaN });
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
  expect(profitOf('order_group', group).exchangeGroupOrder).toMatchObject({ totalProfit: 20 });
});
