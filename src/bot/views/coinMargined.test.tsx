/*
 * Checks that bots trading USDT.PERP/BTC, where dollars are bought and paid for in bitcoin, are
 * shown to users as BTC/USDT. Raw records go through the real conversion and profit calculation in
 * `bot`, and `figuresOf` flattens what a card would show into one object for comparison. A shown
 * price is the reciprocal of the traded one, so directions are reversed and the ends of a range
 * change places. The symbol catalogue is shared state that is filled once, before the tests run.
 */
import { beforeAll, expect, test } from 'vitest';
import { presentationOf, tipsOf } from '@/bot/card/presentations';
import { getBuySellInfoData } from '@/bot/detail/gridOrders';
import { nameOfOperation } from '@/bot/detail/records/operations';
import { valuesOfOperation } from '@/bot/detail/records/operationValues';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { toRankedBot } from '@/bot/published/rankings/rankings';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { toListedBot } from '@/community/feed/listedBot';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickOrder';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { futureSymbolFormatter } from '@/market/catalogue/SymbolFormatter';
import type { Data } from '@/network/answer/fields';
import { botCoinOf, botNameOf } from './botName';

// Bitcoin costs 80,000 dollars, so one dollar is traded at 0.0000125. A long in bitcoin is a short in dollars.
const pair = { base: 'USDT.PERP', quote: 'BTC' };
const price = 0.0000125;

// Both directions of the market are registered, because the records name USDT.PERP/BTC while the
// expected texts read BTC/USDT.
beforeAll(() => {
  const pairs = futureSymbolFormatter.format(
    ['BTC.PERP/USDT', 'USDT.PERP/BTC'].map((symbol) => {
      const [base = '', quote = ''] = symbol.split('/');
      return { symbol, base, quote, price_precision: 2, amount_precision: 4, cost_precision: 8 };
    }),
  );
  // Fields other than `symbolMap` keep their empty defaults. The keys are the symbols that the
  // formatter returns, not the strings passed to it.
  SymbolDataProvider.data$.next({
    ...EmptyExchangeSymbolData,
    symbolMap: new Map(pairs.map((symbol) => [symbol.symbol, symbol])),
  });
});

/**
 * `status: 'running'` stands before the spread, so a case can replace it. A record that can't be
 * converted throws with its type, which keeps a failed conversion apart from a wrong figure.
 */
const bot = (hm_order_type: string, hm_order_data: Data) => {
  const header = { hm_order_id: '7', hm_order_type, ...pair, status: 'open', create_time: 1 };
  const made = convertToExchangeOrder({ ...header, hm_order_data: { status: 'running', ...hm_order_data } });
  if (!made) throw new Error(hm_order_type);
  return calcGridOrderProfit(made, price);
};
/**
 * Titles become keys, so a test can compare single figures and ignore the rest. Of two figures
 * with the same title, the later one wins. An order without a presentation has no figures, and its
 * tags are undefined.
 */
const figuresOf = (order: ReturnType<typeof bot>) => {
  const presentation = presentationOf(order);
  const figures = presentation?.figures(order) ?? [];
  return {
    name: botNameOf(order),
    coin: botCoinOf(order),
    tags: presentation?.tags?.(order).map(({ text }) => text),
    ...Object.fromEntries(
      figures.map(({ title, value, unit }) => [title, unit ? `${value} ${unit}` : value]),
    ),
  };
};

const position = { quote_invest: '0.002', quote_amount: '0.002', active_position_avg_price: '0.0000125' };
// Positions of 800 dollars, which are worth 0.01 BTC. Quantities are in dollars, amounts in BTC.
const sold = { side: 'SELL', qty_long: '0', qty_short: '-800', amount_long: '0', amount_short: '0.01' };
const bought = { side: 'BUY', qty_long: '800', qty_short: '0', amount_long: '-0.01', amount_short: '0' };

// The liquidation prices turn into 1 / 0.00002 = 50,000 and 1 / 0.00001 = 100,000. So the long is
// liquidated below its entry price of 80,000 and the short above it, although the traded prices
// lie the other way round.
test.each([
  ['Long', { ...sold, maint_price: '0.00002' }, '0.01 BTC', '50,000.00'],
  ['Short', { ...bought, maint_price: '0.00001' }, '-0.01 BTC', '100,000.00'],
])('shows a one-click position as %s', (side, leg, size, liquidation) => {
  const data = { ...position, portfolio: [{ base: pair.base, leverage: '5', amount_settle: '0', ...leg }] };
  expect(figuresOf(bot('futures_lite', data))).toMatchObject({
    name: 'BTC/USDT',
    coin: 'BTC',
    tags: [side, '5x'],
    Position: size,
    'Entry price': '80,000.00',
    Liquidation: liquidation,
  });
  // Its own page reads the same record.
  const record = { hm_order_id: '7', ...pair, status: 'open', hm_order_data: data };
  // The side is reversed here too: the leg with side SELL must be read as BUY, or this page would
  // contradict the card.
  expect(transferOrderAPIToUI(record)).toMatchObject({
    sideForUI: side === 'Long' ? 'BUY' : 'SELL',
    active_position_avg_price_for_ui: '80000',
  });
});

/**
 * `top` becomes the lowest price shown, 50,000, and `bottom` the highest, 100,000.
 * `margin_balance` is 0.001 below `quote_investment`, which is the loss in the break-even cases.
 */
const grid = {
  top: '0.00002',
  bottom: '0.00001',
  row: 10,
  leverage: 2,
  quote_investment: '0.01',
  extra_margin: '0',
  profit_withdrawn: '0',
  profit_reduce: '0',
  profit_reinvest: '0',
  margin_balance: '0.009',
  position_open_price: '0.0000125',
};

// The traded break-even prices are 0.0000125 - 0.00000125 = 0.00001125, shown as 88,888.89, and
// 0.0000125 + 0.00000125 = 0.00001375, shown as 72,727.27.
test.each([
  // The loss is 0.001 of 0.01 BTC, and the debt is 800 dollars, so the traded break-even price is lower by 0.00000125.
  [
    'Long',
    { trend: 'short', position: '-800', estimate_liquidation_price_up: '0.000025' },
    '40,000.00',
    '88,888.89',
  ],
  // This bot holds 800 dollars, so its traded break-even price is higher by 0.00000125.
  [
    'Short',
    { trend: 'long', position: '800', estimate_liquidation_price_down: '0.000008' },
    '125,000.00',
    '72,727.27',
  ],
])(
  'shows a grid as %s, also if another client has created it without display settings',
  (side, more, liquidation, breakEven) => {
    expect(figuresOf(bot('future_grid_v4', { ...grid, ...more }))).toMatchObject({
      name: 'BTC/USDT',
      tags: [side, '2x'],
      'Lowest price': '50,000.00',
      'Highest price': '100,000.00',
      'Price now': '80,000.00',
      Liquidation: liquidation,
      'Break-even price': breakEven,
    });
  },
);

// Without a trend, `profit_stop` is a count, so 50 must not be inverted as a price would be.
test('shows the take-profit of a neutral grid as a number of trades, and closed amounts in dollars', () => {
  const neutral = { ...grid, trend: 'no_trend', position: '-1000', profit_stop: '50' };
  expect(figuresOf(bot('future_grid_v4', neutral))).toMatchObject({ 'Take-profit': '50 trades' });
  const limit = { profit_stop_limit_price: '0.00001', closed_base_amount: '500' };
  const closing = bot('future_grid_v4', {
    ...neutral,
    ...limit,
    tpsl_close_pending: true,
    reason_by: 'profit_stop',
  });
  // Only the limit price is inverted, 1 / 0.00001 = 100,000. The amounts are already in dollars,
  // and the open one loses the sign of its position, -1000. `toEqual` also demands that this is
  // the only tip.
  expect(tipsOf(closing).map(({ text }) => text)).toEqual([
    'Its take-profit was reached: it waits to close at 100,000 USDT or better. Closed so far: 500 USDT, still open: 1,000 USDT',
  ]);
});

test('shows open orders in the displayed base coin', () => {
  const orders = [bot('future_grid_v4', grid)].map((order) => ({
    ...order,
    exchangeCustomOrder: { side: 'sell', price: 0.0000125, amount: 80 },
  }));
  // The quantity is 80 × 0.0000125 = 0.001 BTC, and the traded sell order must appear on the buy
  // side. The cast is needed because the custom order has just the three fields set above.
  const [row] = getBuySellInfoData(bot('future_grid_v4', grid), orders as never);
  // Selling 80 dollars is buying 0.001 BTC.
  expect(row?.buyInfo).toMatchObject({ price: '80,000.00', quantity: '0.001' });
});

test.each([
  ['reduce', { amount: '800' }, 'Position reduced', ['800 USDT']],
  // Requests for adding funds also contain the unchanged range.
  [
    'adjust_params',
    { quote_investment: '0.01', top: '0.00002', bottom: '0.00001' },
    'Investment added',
    ['50,000 – 100,000 USDT', '0.01 BTC'],
  ],
  [
    'adjust_params',
    { quote_investment: '0', top: '0.00002', bottom: '0.00001' },
    'Other settings',
    ['50,000 – 100,000 USDT'],
  ],
  [
    'trigger_price',
    { list: [{ type: 'stop-loss', value: '0.00002', stop_high_price: '0.00001' }] },
    'Other stop prices',
    ['50,000 USDT / 100,000 USDT'],
  ],
  ['trigger_price', { list: [{ type: 'stop-profit', value: '50' }] }, 'Other stop prices', ['50 trades']],
])('shows the operation %s of a leader with %j', (action, params, name, values) => {
  // The order is neutral, so the stop-profit of 50 is expected as trades, not as a price.
  const order = bot('future_grid_v4', { ...grid, trend: 'no_trend' });
  const operation = { action, time: 0, params };
  expect(nameOfOperation(operation, order)).toBe(name);
  expect(valuesOfOperation(operation, order).map(({ value }) => value)).toEqual(values);
});

// Lists read raw rows without `convertToExchangeOrder`, so they have to swap the pair and the
// trend themselves. A neutral grid stays neutral.
test.each([
  ['long', 'short'],
  ['short', 'long'],
  ['no_trend', 'no_trend'],
])('lists show a grid that is traded %s as %s', (traded, trend) => {
  const row = { hm_order_id: '7', hm_order_type: 'future_grid_v4', ...pair, trend: traded };
  expect(toRankedBot(row)).toMatchObject([{ base: 'BTC.PERP', quote: 'USDT', trend }]);
  const listed = { ...row, base_list: [pair.base], investment_token: 'BTC' };
  expect(toListedBot(listed)).toMatchObject({ coins: ['BTC.PERP'], coin: 'BTC', trend });
});
