import { expect, test, vi } from 'vitest';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import type { Data } from '@/network/answer/fields';
import { day, hour } from '@/network/clock/spans';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { cardOf, createBot, ended, figureValue, gridFields } from './botCardForTests';
import { botData } from './botState';
import { pageOfBot } from './pageOfBot';
import { presentationOf } from './presentations';
import { getContainerActiveChildren } from './presentations/containers';
import { stopPriceOf } from './presentations/triggerOrders';
import { yearly } from './yearlyFigures';

test.each([
  ['inside its range', {}, 100, []],
  ['below', {}, 80, ['The price is below the range']],
  ['above', {}, 120, ['The price is above the range']],
  ['above, which moves its range', { moving_trailing_up_param: '0.01' }, 120, []],
  ['at its upper limit', {}, 110, []],
  ['paused outside', { status: 'paused' }, 80, ['Paused']],
  ['waiting for its price', { condition: '70', condition_triggered: false }, 80, ['Waits for a price of 70']],
  [
    'waiting for a lower price',
    { condition: '70', condition_direction: '-1', condition_triggered: false },
    80,
    ['Starts once BTC costs 70 USDT or less'],
  ],
  ['without a price', {}, 0, []],
])('shows the tips of a grid whose price or state is: %s', (_, data, price, tips) => {
  expect(cardOf(createBot('grid_v5', { ...gridFields, ...data }), price).tips).toEqual(tips);
});

test.each([
  [{}, /%$/],
  // The record doesn't say when the price was reached.
  [{ condition: '70', condition_triggered: true }, /^--$/],
  [{ condition: '70', condition_triggered: false }, /^--$/],
])('gives an ended bot a yearly rate only if it started at once: %o', (trigger, rate) => {
  const grid = createBot('grid_v5', { ...gridFields, ...trigger }, ended);
  const closeTimestamp = grid.timestamp + 10 * 86_400_000;
  expect(yearly({ ...grid, isRunning: false, closeTimestamp }, 1).value).toMatch(rate);
});

test('warns if the price has passed the opening limit of a waiting grid, except for leveraged tokens', () => {
  // The grid buys at 95 or less. Prices of leveraged tokens move too fast for a useful warning.
  const waiting = { ...gridFields, status: 'openPosition', open_position_buy_limit: '95' };
  const grid = createBot('grid_v5', waiting);
  expect(yearly({ ...grid, timestamp: Date.now() - 864_000_000 }, 0).value).toBe('--');
  expect(cardOf(grid, 100).tips).toEqual([expect.stringContaining('95')]);
  expect(cardOf({ ...grid, isLeverage: true }, 100).tips).toEqual([]);
});

test('offers to close a grid that opens for minutes, unless it may be waiting for its limit', () => {
  const opening = { ...gridFields, trend: 'long', status: 'openPosition', open_position_buy_limit: '95' };
  const grid = createBot('grid_v5', opening);
  /** Updates the card. It offers to close the grid if earlier updates show that it has been opening for minutes. */
  const tipsAt = (price: number, time: number) => {
    vi.setSystemTime(time);
    return cardOf(grid, price).tips;
  };
  vi.useFakeTimers();
  try {
    // While the price is unknown, the grid may be waiting for its limit, so this time doesn't count.
    expect(tipsAt(0, hour)).toEqual([]);
    expect(tipsAt(0, 2 * hour)).toEqual([]);
    // At 90, the grid can buy: the time counts from here.
    expect(tipsAt(90, 2 * hour)).toEqual([]);
    expect(tipsAt(90, 3 * hour)).toEqual(['This is taking longer than it should.']);
    // At 100, it waits for its limit. The time counts again from the next update at 90.
    expect(tipsAt(100, 4 * hour)).toEqual([expect.stringContaining('95')]);
    expect(tipsAt(90, 5 * hour)).toEqual([]);
    expect(tipsAt(90, 6 * hour)).toHaveLength(1);
    // The app was in the background, where it receives no updates, so the time counts from the next one.
    getTradeDependencyInstance().appState.next(AppState.enterToForeground);
    expect(tipsAt(90, 7 * hour)).toEqual([]);
    expect(tipsAt(90, 8 * hour)).toHaveLength(1);
    // The grid has started. With a new range, it opens again, and the time counts from then on.
    expect(cardOf({ ...grid, innerStatus: 'running' }, 90).tips).toEqual([]);
    expect(tipsAt(90, 7 * hour)).toEqual([]);
    expect(tipsAt(90, 8 * hour)).toHaveLength(1);
    // The record of a closing grid keeps its earlier step.
    expect(cardOf({ ...grid, state: 'canceling' }, 90).tips).toEqual([]);
  } finally {
    vi.useRealTimers();
  }
});

test.each([
  ['grid_v5', {}],
  ['future_grid_v4', { trend: 'long' }],
  ['futures_martingale', { portfolio: [{ base: 'BTC', condition: '70' }] }],
  ['smart_rebalance', { portfolio: [{ base: 'BTC', condition: '70' }] }],
  ['trailingStop', { buy: '70' }],
])('a bot of the type %s waits for no price once the user has closed it', (type, data) => {
  const waiting = { ...gridFields, condition: '70', condition_triggered: false, ...data };
  expect(cardOf(createBot(type, waiting), 80).tips).toEqual([expect.stringContaining('70')]);
  expect(cardOf(createBot(type, waiting, { status: 'canceling' }), 80).tips).toEqual([]);
});

test.each([
  // A price of 0 means a market order, whose amount is in the quote coin.
  ['the amount to spend', { buy: '0' }, '100 USDT'],
  ['no amount if the server omits the price', {}, '-- USDT'],
  ['the coins that it waits to buy', { buy: '90' }, '100 BTC'],
  ['the coins that it has bought', { buy: '0', buy_amount: '2', average_buy_price: '50' }, '2 BTC'],
  ['the coins that it sells', { buy: '0', smart_type: 'smart_trade_sell_only' }, '100 BTC'],
])('a smart trade shows %s', (_, data, amount) => {
  const trade = createBot('smartTrade', { smart_type: 'smart_trade', amount: '100', ...data });
  const received = presentationOf(trade)
    ?.figures(trade)
    .find(({ title }) => title === 'Amount');
  // Compares numbers, whatever their decimals. "--" stays a text.
  expect(`${Number(received?.value) || received?.value} ${received?.unit}`).toBe(amount);
});

test("an ended grid doesn't show the trades of its last day as those of today", () => {
  const data = { ...gridFields, trx_24h: 3 };
  const trades = [createBot('grid_v5', data), createBot('grid_v5', data, ended)].map((grid) =>
    figureValue(grid, 'Trades (24 h)'),
  );
  expect(trades).toEqual(['3', undefined]);
});

test('a grid with borrowed funds has no liquidation price before it takes its loan', () => {
  const data = { loan_coin: 'USDT', estimate_liquidation_price_down: '0' };
  expect(figureValue(createBot('gridLeverage', { ...data, loan_amount: '0' }), 'Liquidation')).toBe('--');
  expect(figureValue(createBot('gridLeverage', { ...data, loan_amount: '250' }), 'Liquidation')).toBe('None');
});

// Profits are extrapolated, but not from less than a day. A loss of the whole investment or more is shown as it is.
test.each([
  ['one hour', 'grid_v5', { ...gridFields, grid_profit: '1' }, 1, '--', 'Grid per year'],
  ['two days', 'grid_v5', { ...gridFields, grid_profit: '1' }, 48, '182.5%', 'Grid per year'],
  [
    'two days, with a loss above its investment',
    'futures_martingale',
    { total_invest: 100, profit: -120 },
    48,
    '-120%',
    'Per year',
  ],
])('shows the yearly rate of a bot that ran for %s', (_, type, data, hours, text, title) => {
  const time = { create_time: 1e12, close_time: 1e12 + hours * hour };
  expect(figureValue(createBot(type, data, { ...time, status: 'canceled' }), title)).toBe(text);
});

test('a trade shows its purchase price while it waits; one that only sells has no total profit', () => {
  // No server listens at this address.
  setDependenciesForTests('http://127.0.0.1:9');
  const stops = { profit_stop: '80000', loss_stop: '0' };
  const waits = createBot('smartTrade', {
    smart_type: 'smart_trade',
    buy: '67000',
    amount: '0.01',
    ...stops,
  });
  expect(cardOf(waits, 70_000).tips).toEqual(['Waits for a price of 67,000']);
  expect(figureValue(waits, 'Buys at')).toBe('67,000');
  expect(figureValue(waits, 'Invested')).toBe('670.00');
  // A stop of 0 isn't set.
  expect([figureValue(waits, 'Take-profit'), figureValue(waits, 'Stop-loss')]).toEqual(['80,000', undefined]);
  expect(figureValue(waits, 'Sells after a fall of')).toBeUndefined();
  // The take-profit follows the price from 80,000 on, so the bot can sell below it.
  const trails = createBot('smartTrade', { ...botData(waits), trailing_percentage: '0.01' });
  expect(figureValue(trails, 'Sells after a fall of')).toBe('1%');
  // Already below its trigger price, this purchase still waits until the price has risen again.
  const purchase = { smart_type: 'smart_trade_buy_only', buy: '67000', trigger: '67000', amount: '0.01' };
  const follows = createBot('smartTrade', { ...purchase, trailing_percentage: '0.02' });
  expect(cardOf(follows, 66_000).tips).toEqual([]);
  expect(figureValue(follows, 'Buys at')).toBeUndefined();
  expect(figureValue(follows, 'Trades after a turn of')).toBe('2%');
  // With this status, the trigger price was reached, and the bot follows the price until it falls.
  const sells = { trigger: '40000', amount: '0.02', status: 'state_stop_price_test' };
  expect(cardOf(createBot('trailingStop', sells), 67_000).total).toBeUndefined();
  // The purchase price of these coins is unknown, so only the proceeds above the trigger price are shown.
  const above = (data: Data, times?: Data) =>
    figureValue(createBot('trailingStop', { ...sells, ...data }, times), 'Above its trigger price', 41_000);
  // 0.02 coins at 1,000 above the trigger price.
  expect(above({})).toBe('+20.00');
  expect(above({ status: 'running' })).toBeUndefined();
  expect(above({ trailing_stop_profit: '12' }, ended)).toBe('+12.00');
  const sale = { ...sells, smart_type: 'smart_trade_sell_only', trailing_stop_profit: '500' };
  expect(cardOf(createBot('smartTrade', sale, ended), 67_000).total).toBeUndefined();
});

test('shows an unknown profit as "--", not as 0', () => {
  expect(cardOf(createBot('grid_v5', gridFields), 0).total).toMatchObject({ value: '--' });
  expect(cardOf(createBot('grid_v5', gridFields), 110).total).toMatchObject({
    value: '+10.00',
    percent: '+10.00%',
    tone: 'rise',
  });
});

// The records of ended bots keep these fields.
test.each([
  ['grid_v5', { trx_24h: 4 }, ['Trades (24 h)']],
  ['future_grid_v4', { locked_order: true, lock_end_time: day }, ['Locked until', 'Pause prices']],
] as const)('shows plans and the last day of a %s only while it runs', (type, data, titles) => {
  const titlesOf = (more: Data) => {
    const grid = calcGridOrderProfit(createBot(type, { ...gridFields, ...data }, more), 100);
    return presentationOf(grid)
      ?.figures(grid)
      .map(({ title }) => title);
  };
  expect(titlesOf({})).toEqual(expect.arrayContaining([...titles]));
  const endedTitles = titlesOf({ status: 'canceled', close_time: 2 });
  expect(titles.filter((title) => endedTitles?.includes(title))).toEqual([]);
});

test('shows the stop price of an order, or its fill price if it has no stop', () => {
  expect(stopPriceOf({ stop: 5, filled_value: 150, amount: 3 })).toBe(5);
  expect(stopPriceOf({ stop: 0, filled_value: 150, amount: 3 })).toBe(50);
});

test('returns only the running bots of a group', () => {
  const children = [
    { hm_order_id: 1, order_status: 'open' },
    { hm_order_id: 2, order_status: 'closed' },
    { hm_order_id: 3, order_status: 'open' },
  ];
  const activeChildrenOf = (more: Data) =>
    getContainerActiveChildren(createBot('order_group', { sub_order_list: children, ...more }));
  expect(activeChildrenOf({ group_sub_types: ['grid'] })).toEqual([
    { hmOrderId: '1', hmOrderType: 'grid' },
    { hmOrderId: '3', hmOrderType: 'grid' },
  ]);
  // If the server lists types by id, bots without one are left out.
  const named = [{ hm_order_id: 3, hm_order_type: 'future_grid_v4' }];
  expect(activeChildrenOf({ group_sub_order_types: named, group_sub_types: ['grid'] })).toEqual([
    { hmOrderId: '3', hmOrderType: 'future_grid_v4' },
  ]);
  expect(getContainerActiveChildren(createBot('grid_v5', gridFields))).toEqual([]);
});

// The last column is `botDetailParams`, the link to a public page. Most types link to the copied bot while the copy is running.
// "FUTURES_MOON" grids have no public page. Lending bots and grids of the category "eb" have one of their own.
const copy = { copy_type: 'copy_trade', copy_from: '5' };
const leaderPage = { hmOrderId: '5', defaultIndex: 1 };
test.each([
  ['grid_v5', {}, {}, 'gridProDetail', undefined],
  ['grid_v5', {}, copy, 'gridProDetail', { ...leaderPage, followOrderId: '7' }],
  ['grid_v5', {}, { ...copy, ...ended }, 'gridProDetail', undefined],
  ['future_grid_v4', { cate_type: 'FUTURES_MOON' }, copy, 'gridV4FuturesDetail', undefined],
  ['gridV4', { cate_type: 'eb' }, ended, 'gridProDetail', { pageName: 'EBBotFeedDetail' }],
  ['copy_bot', {}, { ...copy, ...ended }, 'AutoCopyBotOrderDetail', leaderPage],
  ['smart_rebalance', {}, copy, 'SmartRebalanceDetail', leaderPage],
  ['bitfinex_certificate', {}, {}, 'BitfinexLendingOrderDetail', { hmOrderId: '7', subOrderId: '7' }],
])('opens the right page for a %s %o %o', (type, data, more, name, link) => {
  const page = pageOfBot(createBot(type, data, more));
  expect(page.name).toBe(name);
  expect({ botDetailParams: undefined, ...page.params }).toMatchObject({ botDetailParams: link });
});

test.each([
  ['futures_lite', '-28.08', '-14.04%'],
  ['futures_smart_trade', '-28.08', '-14.04%'],
])('rounds the loss of %s as other pages do', (type, value, percent) => {
  // The exact loss is −28.072548: it is rounded down.
  const data = { quote_invest: '200', quote_amount: '171.927452', transfer_in: '0', transfer_out: '0' };
  expect(cardOf(createBot(type, { ...data, portfolio: [] }, ended)).total).toMatchObject({ value, percent });
});
