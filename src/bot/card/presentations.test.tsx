import { expect, test, vi } from 'vitest';
import { $num } from '@/base/texts/numbers';
import { gridTotals } from '@/bot/detail/records/gridTotals';
import { stopsOf } from '@/bot/futuresGrid/fieldTexts';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { OrderUtils } from '@/bot/read/botSymbols';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import type { Data } from '@/network/answer/fields';
import { day, hour, minute } from '@/network/clock/spans';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { botData, isAwaitingTrigger } from './botState';
import { defaultConfig } from './cardFields';
import { pageOfBot } from './pageOfBot';
import { presentationOf, tagsOf, tipsOf } from './presentations';
import { signalTip } from './presentations/baskets';
import { getContainerActiveChildren } from './presentations/containers';
import { endsWithTerm, termsOfLoan } from './presentations/earn';
import { stopPriceOf } from './presentations/singleTrades';
import { isStartKnown } from './runningPeriod';
import { totalFigure } from './totalFigures';
import { yearly } from './yearlyFigures';

/** Creates a bot from a server's record: `data` are fields of its `hm_order_data`, `more` those of the record itself. */
const bot = (type: string, data: Data, more: Data = {}): ExchangeOrder => {
  const made = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: type,
    base: 'BTC',
    quote: 'USDT',
    status: 'open',
    create_time: 1,
    hm_order_data: {
      status: 'running',
      profit_withdrawn: '0',
      profit_reduce: '0',
      profit_reinvest: '0',
      ...data,
    },
    ...more,
  });
  if (!made) throw new Error(type);
  return made;
};
/** Returns the total profit and the tips on a bot's card. A price of 0 stands for an unknown one. */
const shown = (order: ExchangeOrder, price = 0) => {
  const botWithProfit = calcGridOrderProfit(order, price);
  return { total: totalFigure(botWithProfit), tips: tipsOf(botWithProfit).map(({ text }) => text) };
};

const ended = { status: 'canceled' };
/** One of the two grids of a hedge. */
const side = (trend: string, more: Data = {}) => ({
  top: '200',
  bottom: '100',
  trend,
  status: 'running',
  ...more,
});
/** A grid that has invested 100 USDT, and now holds 1 BTC. */
const gridFields = {
  top: '110',
  bottom: '90',
  total_cost: '100',
  base_amount: '1',
  quote_amount: '0',
  condition_triggered: true,
};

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
  expect(shown(bot('grid_v5', { ...gridFields, ...data }), price).tips).toEqual(tips);
});

test.each([
  [{}, /%$/],
  // The record doesn't say when the price was reached.
  [{ condition: '70', condition_triggered: true }, /^--$/],
  [{ condition: '70', condition_triggered: false }, /^--$/],
])('gives an ended bot a yearly rate only if it started at once: %o', (trigger, rate) => {
  const grid = bot('grid_v5', { ...gridFields, ...trigger }, ended);
  const closeTimestamp = grid.timestamp + 10 * 86_400_000;
  expect(yearly({ ...grid, isRunning: false, closeTimestamp }, 1).value).toMatch(rate);
});

test('warns if the price has passed the opening limit of a waiting grid, except for leveraged tokens', () => {
  // The grid buys at 95 or less. Prices of leveraged tokens move too fast for a useful warning.
  const waiting = { ...gridFields, status: 'openPosition', open_position_buy_limit: '95' };
  const grid = bot('grid_v5', waiting);
  expect(yearly({ ...grid, timestamp: Date.now() - 864_000_000 }, 0).value).toBe('--');
  expect(shown(grid, 100).tips).toEqual([expect.stringContaining('95')]);
  expect(shown({ ...grid, isLeverage: true }, 100).tips).toEqual([]);
});

test('offers to close a grid that opens for minutes, unless it may be waiting for its limit', () => {
  const opening = { ...gridFields, trend: 'long', status: 'openPosition', open_position_buy_limit: '95' };
  const grid = bot('grid_v5', opening);
  const tipsAt = (price: number, time: number) => {
    vi.setSystemTime(time);
    return shown(grid, price).tips;
  };
  vi.useFakeTimers();
  try {
    expect(tipsAt(0, hour)).toEqual([]);
    // The price is still unknown.
    expect(tipsAt(0, 2 * hour)).toEqual([]);
    expect(tipsAt(90, 2 * hour)).toEqual([]);
    expect(tipsAt(90, 3 * hour)).toEqual(['This is taking longer than it should.']);
    // It waits again until the price returns.
    expect(tipsAt(100, 4 * hour)).toEqual([expect.stringContaining('95')]);
    expect(tipsAt(90, 5 * hour)).toEqual([]);
    expect(tipsAt(90, 6 * hour)).toHaveLength(1);
    // The app was in the background, where it receives no updates.
    getTradeDependencyInstance().appState.next(AppState.enterToForeground);
    expect(tipsAt(90, 7 * hour)).toEqual([]);
    expect(tipsAt(90, 8 * hour)).toHaveLength(1);
    // A new range opens the grid again.
    expect(shown({ ...grid, innerStatus: 'running' }, 90).tips).toEqual([]);
    expect(tipsAt(90, 7 * hour)).toEqual([]);
    expect(tipsAt(90, 8 * hour)).toHaveLength(1);
    // The record of a closing grid keeps its earlier step.
    expect(shown({ ...grid, state: 'canceling' }, 90).tips).toEqual([]);
  } finally {
    vi.useRealTimers();
  }
});

test('a grid with an unknown direction shows neither a direction nor its stops', () => {
  const grid = bot('future_grid_v4', { ...gridFields, trend: 'sideways', profit_stop: '50', leverage: '3' });
  expect(presentationOf(grid)?.tags?.(grid)).toEqual([{ text: '3x' }]);
  expect(stopsOf(grid.exchangeGridV4FuturesOrder!, $num)).toEqual({ takeProfit: '--', stopLoss: '' });
});

test.each([
  ['grid_v5', {}],
  ['future_grid_v4', { trend: 'long' }],
  ['futures_martingale', { portfolio: [{ base: 'BTC', condition: '70' }] }],
  ['smart_rebalance', { portfolio: [{ base: 'BTC', condition: '70' }] }],
  ['trailingStop', { buy: '70' }],
])('a bot of the type %s waits for no price once the user has closed it', (type, data) => {
  const waiting = { ...gridFields, condition: '70', condition_triggered: false, ...data };
  expect(shown(bot(type, waiting), 80).tips).toEqual([expect.stringContaining('70')]);
  expect(shown(bot(type, waiting, { status: 'canceling' }), 80).tips).toEqual([]);
});

test.each(['open', 'canceling'])(
  'a futures grid with the status "%s" waits for the limit of its stop',
  (status) => {
    const grid = bot(
      'future_grid_v4',
      { ...gridFields, trend: 'long', tpsl_close_pending: true },
      { status },
    );
    expect(shown(grid, 80).tips).toEqual([expect.stringContaining('Its stop was reached')]);
  },
);

test('a futures grid that returns its funds no longer waits for its stop', () => {
  const data = { ...gridFields, trend: 'long', tpsl_close_pending: true, status: 'unlockCurrency' };
  expect(shown(bot('future_grid_v4', data), 80).tips).toEqual([]);
});

test('the card of a futures grid shows the chosen fields and its pending triggers', () => {
  // "-1": triggers when the price falls to the condition.
  const at = (condition: string) => [{ condition, condition_direction: '-1' }];
  const data = {
    trend: 'long',
    leverage: 2,
    row: 20,
    estimate_liquidation_price_down: '50',
    profit_stop: '130',
  };
  const money = {
    quote_investment: '100',
    extra_margin: '0',
    margin_balance: '100',
    position: '0',
    position_open_price: '0',
  };
  const grid = bot('future_grid_v4', { ...gridFields, ...data, ...money, invest_in_triggers: at('95') });
  const botWithProfit = calcGridOrderProfit(grid, 100);
  const none = Object.fromEntries(Object.keys(defaultConfig).map((name) => [name, false]));
  const chosen = { ...defaultConfig, ...none, liqPriceOffsets: true, TPOrSL: true };
  const figures = presentationOf(botWithProfit)?.listFigures?.(botWithProfit, chosen) ?? [];
  // The first six are on every card.
  expect(figures.slice(6).map(({ title, value }) => [title, value])).toEqual([
    ['Grids', '20'],
    ['To liquidation', '-50.00%'],
    ['Take-profit', '130'],
    ['Stop-loss', '--'],
  ]);
  expect(shown(grid, 100).tips).toEqual(['Addition planned at 95. Your balance must be enough then']);
  const closing = { ...gridFields, status: 'paused', tpsl_close_pending: true };
  expect(shown(bot('future_grid_v4', closing), 100).tips).toEqual([
    "Its stop was reached, but it isn't closed yet",
  ]);
  const limits = { loss_stop_limit_price: '60', loss_stop_limit_high_price: '140' };
  const upper = {
    ...closing,
    ...limits,
    close_order_type: 'limitHigh',
    closed_base_amount: '1',
    position: 2,
  };
  expect(shown(bot('future_grid_v4', { ...upper, reason_by: 'loss_stop' }), 100).tips).toEqual([
    'Its stop-loss was reached: it waits to close at 140 USDT or better. Closed so far: 1 BTC, still open: 2 BTC',
  ]);
  const partlyClosed = { ...upper, reason_by: 'loss_stop', closed_base_amount: undefined };
  expect(shown(bot('future_grid_v4', partlyClosed), 100).tips).toEqual([
    expect.stringContaining('Closed so far: -- BTC'),
  ]);
  // The limit price is that of an earlier setting.
  const atMarket = { ...upper, reason_by: 'loss_stop', close_order_type: 'market' };
  expect(shown(bot('future_grid_v4', atMarket), 100).tips).toEqual([
    "Its stop was reached, but it isn't closed yet",
  ]);
});

const figure = (order: ExchangeOrder, title: string, price = 100) => {
  const botWithProfit = calcGridOrderProfit(order, price);
  return presentationOf(botWithProfit)
    ?.figures(botWithProfit)
    .find((one) => one.title === title)?.value;
};

test.each([
  // It has 100.3 of 100 invested, and a realized profit of 0.3. The rest is a rounding error, not an open profit.
  ['sold all', { profit: '0.3', current_quote_amount: '100.3' }, undefined],
  // It has 90 of 100 invested, but no realized loss.
  ['has an unrealized loss', { profit: '0', current_quote_amount: '90' }, '-10.00'],
])('shows the profit besides the rounds of a closed martingale that %s', (_, data, text) => {
  const coins = [{ base: 'BTC', current_base_amount: '0' }];
  const martingale = bot('martingale', { total_invest: '100', coins, ...data }, ended);
  expect(figure(martingale, 'Other profit')).toBe(text);
});

test.each([
  // A price of 0 means a market order, whose amount is in the quote coin.
  ['the amount to spend', { buy: '0' }, '100 USDT'],
  ['no amount if the server omits the price', {}, '-- USDT'],
  ['the coins that it waits to buy', { buy: '90' }, '100 BTC'],
  ['the coins that it has bought', { buy: '0', buy_amount: '2', average_buy_price: '50' }, '2 BTC'],
  ['the coins that it sells', { buy: '0', smart_type: 'smart_trade_sell_only' }, '100 BTC'],
])('a smart trade shows %s', (_, data, amount) => {
  const trade = bot('smartTrade', { smart_type: 'smart_trade', amount: '100', ...data });
  const received = presentationOf(trade)
    ?.figures(trade)
    .find(({ title }) => title === 'Amount');
  // Compares numbers, whatever their decimals. "--" stays a text.
  expect(`${Number(received?.value) || received?.value} ${received?.unit}`).toBe(amount);
});

test("an ended grid doesn't show the trades of its last day as those of today", () => {
  const data = { ...gridFields, trx_24h: 3 };
  const trades = [bot('grid_v5', data), bot('grid_v5', data, ended)].map((grid) =>
    figure(grid, 'Trades (24 h)'),
  );
  expect(trades).toEqual(['3', undefined]);
});

test.each([
  ['0', 'None'],
  ['50', '50'],
  [undefined, '--'],
])('shows a liquidation price of %s as %s', (received, text) => {
  const data = { ...gridFields, trend: 'long', position: 1, estimate_liquidation_price_down: received };
  expect(figure(bot('future_grid_v4', data), 'Liquidation')).toBe(text);
});

test('a grid with borrowed funds has no liquidation price before it takes its loan', () => {
  const data = { loan_coin: 'USDT', estimate_liquidation_price_down: '0' };
  expect(figure(bot('gridLeverage', { ...data, loan_amount: '0' }), 'Liquidation')).toBe('--');
  expect(figure(bot('gridLeverage', { ...data, loan_amount: '250' }), 'Liquidation')).toBe('None');
});

test('a hedge is waiting only while both grids wait, and shows their trigger prices', () => {
  const waits = { condition: '70', condition_triggered: false };
  const one = bot('future_hedge_grid', { long: side('long', waits), short: side('short') });
  const bothWaiting = bot('future_hedge_grid', { long: side('long', waits), short: side('short', waits) });
  expect([one, bothWaiting].map(isAwaitingTrigger)).toEqual([false, true]);
  expect(shown(one, 150).tips).toEqual(['Long: waits for a price of 70']);
});

test('the start of a hedge is known if one of its grids had no trigger price', () => {
  const triggered = { condition: '70', condition_triggered: true };
  const startsOf = (short: Data) =>
    isStartKnown(bot('future_hedge_grid', { long: side('long', triggered), short: side('short', short) }));
  expect([startsOf({}), startsOf(triggered)]).toEqual([true, false]);
});

test.each([
  ['2', '2x'],
  ['10', '2x / 10x'],
])('a hedge with leverages of 2 and %s is tagged "%s"', (leverage, text) => {
  const hedge = bot('future_hedge_grid', {
    long: side('long', { leverage: '2' }),
    short: side('short', { leverage }),
  });
  expect(tagsOf(hedge).map((tag) => tag.text)).toEqual(['Long', 'Short', text]);
});

test('warns of a price that has left the ranges of a hedge on different sides', () => {
  const hedge = bot('future_hedge_grid', {
    long: side('long', { top: '300', bottom: '200' }),
    short: side('short'),
  });
  expect(shown(hedge, 250).tips).toEqual(['Short: the price is above the range']);
  expect(shown(hedge, 350).tips).toEqual(['The price is above the range']);
  const apart = bot('future_hedge_grid', {
    long: side('long', { top: '300', bottom: '240' }),
    short: side('short'),
  });
  expect(shown(apart, 220).tips).toEqual([
    'Long: the price is below the range',
    'Short: the price is above the range',
  ]);
});

test('does not warn while the range of a futures grid follows the price', () => {
  const tipsAt = (price: number, data: Data) =>
    shown(bot('future_grid_v4', { ...gridFields, trend: 'long', ...data }), price).tips;
  const limited = { moving_bottom: '90', moving_top: '150' };
  expect(tipsAt(120, limited)).toEqual([]);
  expect(tipsAt(160, limited)).toEqual(['The price is above the range']);
  expect(tipsAt(160, { moving_trailing_up_param: '0.01' })).toEqual([]);
});

test.each([
  ['trades', {}, {}, true],
  ['waits for the limit price of a stop', { tpsl_close_pending: true }, {}, false],
  ['is closing', {}, { status: 'canceling' }, false],
])('explains how the range moves only while it can: a grid that %s', (_, data, more, isExplained) => {
  const limits = { moving_bottom: '90', moving_top: '150' };
  const grid = bot('future_grid_v4', { ...gridFields, trend: 'long', ...limits, ...data }, more);
  const figures = presentationOf(grid)?.figures(grid) ?? [];
  expect(figures.some(({ meaning }) => meaning?.includes('When the price rises'))).toBe(isExplained);
});

test('the total of a grid includes closed parts of its position, also in its percentage', () => {
  const settled = { profit_withdrawn: 0, profit_reinvest: 0, profit_reduce: 8 };
  const position = {
    position: 0,
    margin_balance: 95,
    quote_investment: 100,
    extra_margin: 0,
    grid_profit: 0,
  };
  const grid = bot('future_grid_v4', { ...gridFields, ...settled, ...position });
  // 8 won, 5 lost.
  expect(shown(grid, 100).total).toMatchObject({ value: '+3.00', percent: '+3.00%' });
  const figureOf = (title: string) =>
    presentationOf(grid)
      ?.figures(calcGridOrderProfit(grid, 100))
      .find((candidate) => candidate.title === title)?.value;
  expect(['Grid profit', 'By reducing the position', 'Open profit'].map(figureOf)).toEqual([
    '0.00',
    '+8.00',
    '-5.00',
  ]);
  // Above the list of its trades.
  expect(gridTotals(calcGridOrderProfit(grid, 100)).total).toBe(0);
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
  expect(figure(bot(type, data, { ...time, status: 'canceled' }), title)).toBe(text);
});

test('a trade shows its purchase price while it waits; one that only sells has no total profit', () => {
  // No server listens at this address.
  setDependenciesForTests('http://127.0.0.1:9');
  const stops = { profit_stop: '80000', loss_stop: '0' };
  const waits = bot('smartTrade', { smart_type: 'smart_trade', buy: '67000', amount: '0.01', ...stops });
  expect(shown(waits, 70_000).tips).toEqual(['Waits for a price of 67,000']);
  expect(figure(waits, 'Buys at')).toBe('67,000');
  expect(figure(waits, 'Invested')).toBe('670.00');
  // A stop of 0 isn't set.
  expect([figure(waits, 'Take-profit'), figure(waits, 'Stop-loss')]).toEqual(['80,000', undefined]);
  expect(figure(waits, 'Sells after a fall of')).toBeUndefined();
  // The take-profit follows the price from 80,000 on, so the bot can sell below it.
  const trails = bot('smartTrade', { ...botData(waits), trailing_percentage: '0.01' });
  expect(figure(trails, 'Sells after a fall of')).toBe('1%');
  // Already below its trigger price, this purchase still waits until the price has risen again.
  const purchase = { smart_type: 'smart_trade_buy_only', buy: '67000', trigger: '67000', amount: '0.01' };
  const follows = bot('smartTrade', { ...purchase, trailing_percentage: '0.02' });
  expect(shown(follows, 66_000).tips).toEqual([]);
  expect(figure(follows, 'Buys at')).toBeUndefined();
  expect(figure(follows, 'Trades after a turn of')).toBe('2%');
  // With this status, the trigger price was reached, and the bot follows the price until it falls.
  const sells = { trigger: '40000', amount: '0.02', status: 'state_stop_price_test' };
  expect(shown(bot('trailingStop', sells), 67_000).total).toBeUndefined();
  // The purchase price of these coins is unknown, so only the proceeds above the trigger price are shown.
  const above = (data: Data, times?: Data) =>
    figure(bot('trailingStop', { ...sells, ...data }, times), 'Above its trigger price', 41_000);
  // 0.02 coins at 1,000 above the trigger price.
  expect(above({})).toBe('+20.00');
  expect(above({ status: 'running' })).toBeUndefined();
  expect(above({ trailing_stop_profit: '12' }, ended)).toBe('+12.00');
  const sale = { ...sells, smart_type: 'smart_trade_sell_only', trailing_stop_profit: '500' };
  expect(shown(bot('smartTrade', sale, ended), 67_000).total).toBeUndefined();
});

test('skips removed coins of a portfolio, and loads perpetual prices for futures', () => {
  const portfolio = [
    { base: 'BTC', current_base_amount: 1 },
    { base: 'GONE', is_deleted: true, current_base_amount: 0 },
  ];
  const basesOf = (type: string, data: Data) => [
    OrderUtils.getOrderSymbols(bot(type, data)).map(({ base }) => base),
    OrderUtils.getPricePairs(bot(type, data)).map(({ base }) => base),
  ];
  expect(basesOf('smart_rebalance', { portfolio })).toEqual([['BTC'], ['BTC']]);
  const copied = { trade_type: 'futures', coins: [{ base: 'ETH' }] };
  expect(basesOf('smart_copy', copied)).toEqual([['ETH.PERP'], ['ETH.PERP']]);
});

test('shows an unknown profit as "--", not as 0', () => {
  expect(shown(bot('grid_v5', gridFields), 0).total).toMatchObject({ value: '--' });
  expect(shown(bot('grid_v5', gridFields), 110).total).toMatchObject({
    value: '+10.00',
    percent: '+10.00%',
    tone: 'rise',
  });
});

test('a portfolio shows no profit until the prices of all its coins are loaded', () => {
  // No server listens at this address.
  setDependenciesForTests('http://127.0.0.1:9');
  const portfolio = ['BTC', 'ETH'].map((base) => ({ base, current_base_amount: 1 }));
  const basket = bot('smart_rebalance', { total_invest: 100, current_quote_amount: 0, portfolio });
  /** Pushes a price of 60. `WireTicker` explains the field names. */
  const push = (base: string) =>
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: base, q: 'USDT', p: 60, u: 60, c: 0 }]);
  const total = () => {
    const prices = getTickerSocket().tickersOf();
    const botWithProfit = calcGridOrderProfit(basket, prices.get('BTC/USDT')?.latest ?? 0, prices as never);
    return totalFigure(botWithProfit)?.value;
  };
  push('BTC');
  expect(total()).toBe('--');
  push('ETH');
  expect(total()).toBe('+20.00');
});

// The only tip warns that a running loan ends after its term.
test.each([
  [{ current_apy: '0', enable_recur: true }, {}, 'rise', undefined, 0],
  [{ current_apy: '-0.01', enable_recur: true }, {}, 'fall', undefined, 0],
  [
    { current_apy: '0.05', enable_recur: false, next_recur_timestamp: 1_800_000_000 },
    {},
    'rise',
    undefined,
    1,
  ],
  [{ current_apy: '0.05', next_recur_timestamp: 1_800_000_000 }, {}, 'rise', undefined, 0],
  [{ current_apy: '0.05', default_enable_recur: true }, ended, 'plain', 'Closed by you', 0],
  [
    { current_apy: '0.05', default_enable_recur: true, reason_by: 'admin_cancel' },
    ended,
    'plain',
    'Closed by the exchange',
    0,
  ],
  [{ current_apy: '0.05' }, ended, 'plain', 'The term was over', 0],
])(
  'a loan of %o %o has a %s rate, ends for the reason "%s", and has %i tips',
  (data, more, tone, end, tips) => {
    const loan = bot('bitfinex_certificate', data, more);
    const figures = presentationOf(loan)?.figures(loan) ?? [];
    expect(figures[0]).toMatchObject({ title: 'Yearly rate', tone });
    expect(figures.find(({ title }) => title === 'Ended')?.value).toBe(end);
    expect(shown(loan).tips).toHaveLength(tips);
  },
);

test.each([
  [true, 'Reinvests'],
  [false, 'Pays out'],
  [undefined, '--'],
])('shows what happens after the term of a loan with enable_recur %s', (enable_recur, text) => {
  const loan = bot('bitfinex_certificate', { enable_recur });
  expect(termsOfLoan(loan)[1]?.value).toBe(text);
  // Without a renewal, the user has nothing left to close.
  expect(endsWithTerm(loan)).toBe(enable_recur === false);
});

test('the terms of a published loan are those of its copies, even if its leader has closed it', () => {
  const loan = bot('bitfinex_certificate', { enable_recur: false, default_enable_recur: true });
  expect(termsOfLoan({ ...loan, isPublished: true })[1]?.value).toBe('Reinvests');
});

test('a fully hedged grid shows no range, as it never trades', () => {
  const outside = { ...gridFields, trend: 'short', leverage: '1' };
  const grid = (data: Data) => bot('future_grid_v4', { ...outside, ...data });
  /** Numbers of tips and of range limits, at a price outside the range. */
  const received = (order: ExchangeOrder) => [
    shown(order, 200).tips?.length,
    presentationOf(order)
      ?.figures(order)
      .filter(({ about }) => about === 'low' || about === 'high').length,
  ];
  expect(received(grid({}))).toEqual([1, 2]);
  expect(received(grid({ cate_type: 'FULLY_HEDGING' }))).toEqual([0, 0]);
});

test.each([
  ['its only start price', { BTC: '70', ETH: '' }, 'Starts once BTC costs 70 USDT or less'],
  // The first price reached starts the whole bot.
  ['none of several start prices', { BTC: '70', ETH: '5' }, 'Waits for the price of a coin'],
])('the tip of a waiting portfolio names %s', (_, startPrices, tip) => {
  const portfolio = Object.entries(startPrices).map(([base, condition]) => ({
    base,
    condition,
    condition_direction: '-1',
  }));
  expect(shown(bot('smart_rebalance', { portfolio })).tips).toEqual([tip]);
});

test.each([
  ['threshold', ['29%']],
  // Nothing restores the shares in the settings, or the latest ranking replaces them.
  ['none', []],
  ['momentum', []],
])('shows the shares of a portfolio without rounding errors, if its rule keeps them (%s)', (mode, shares) => {
  const basket = bot('smart_rebalance', {
    portfolio: [{ base: 'BTC', percent: 0.29 }],
    rebalance_enabled: mode !== 'none',
    rebalance_trigger_type: mode,
    rebalance_param: mode === 'momentum' ? '{}' : '0.05',
  });
  const figures = presentationOf(basket)?.figures(basket) ?? [];
  expect(figures.filter(({ title }) => title === 'BTC').map(({ value }) => value)).toEqual(shares);
  expect(figures.some(({ title }) => title === 'Rebalanced')).toBe(mode !== 'none');
});

test.each([
  ['its own field', { trend: 'short', portfolio: [{ base: 'BTC.PERP' }] }, ['Short', '3x']],
  ['its coin', { portfolio: [{ base: 'BTC.PERP', trend: 'long' }] }, ['Long', '3x']],
  ['nothing', { portfolio: [{ base: 'BTC.PERP' }] }, ['3x']],
])('tags a futures martingale with its direction from %s', (_, data, tags) => {
  const martingale = bot('futures_martingale', { ...data, leverage: '3' });
  expect(
    presentationOf(martingale)
      ?.tags?.(martingale)
      .map(({ text }) => text),
  ).toEqual(tags);
});

test('tags a futures grid that a bonus pays for', () => {
  const grid = bot('future_grid_v4', { ...gridFields, leverage: '2', investment_from: 'FUTURE_GRID_BONUS' });
  expect(presentationOf(grid)?.tags?.(grid)).toContainEqual({ text: 'Bonus' });
});

// The records of ended bots keep these fields.
test.each([
  ['grid_v5', { trx_24h: 4 }, ['Trades (24 h)']],
  ['future_grid_v4', { locked_order: true, lock_end_time: day }, ['Locked until', 'Pause prices']],
] as const)('shows plans and the last day of a %s only while it runs', (type, data, titles) => {
  const titlesOf = (more: Data) => {
    const grid = calcGridOrderProfit(bot(type, { ...gridFields, ...data }, more), 100);
    return presentationOf(grid)
      ?.figures(grid)
      .map(({ title }) => title);
  };
  expect(titlesOf({})).toEqual(expect.arrayContaining([...titles]));
  const endedTitles = titlesOf({ status: 'canceled', close_time: 2 });
  expect(titles.filter((title) => endedTitles?.includes(title))).toEqual([]);
});

// For custom price steps, the server's count includes the first order.
test.each([
  ['custom', '3'],
  ['percentage', '4'],
])('counts the safety orders of a martingale (%s) without its first order', (price_scale_type, steps) => {
  const coins = [{ base: 'BTC', safety_orders: 4, price_scale_type }];
  expect(figure(bot('martingale', { total_invest: '100', coins }), 'Steps')).toBe(steps);
});

test.each([
  ['waits for its user', {}, ['Waits for you to open the next round']],
  ['now opens its rounds by itself', { portfolio: [{ base: 'BTC', signal_type: 'immediately' }] }, []],
  ['also lacks margin', { margin_status: 'INSUFFICIENT' }, ['The margin is too low']],
  ['is stopped by its risk limit', { risk_status: 'HOLDING' }, ['The margin is too low']],
])('shows the tips of a futures martingale that %s', (_, data, tips) => {
  const martingale = bot('futures_martingale', { ...data, open_manual_status: 'openWaiting' });
  expect(shown(martingale, 100).tips).toEqual(tips);
});

test.each([
  ['one side', { long: side('long') }, 90, ['Long: the price is below the range']],
  ['both sides', { long: side('long'), short: side('short') }, 210, ['The price is above the range']],
  ['inside', { long: side('long'), short: side('short') }, 100, []],
  ['a paused side', { long: side('long', { status: 'paused' }) }, 90, []],
])('warns of each running grid of a hedge whose range the price has left: %s', (_, data, price, tips) => {
  const found = shown(bot('future_hedge_grid', data), price).tips ?? [];
  expect(found).toEqual(tips);
});

test('a copied hedge does not show ranges that its leader hides', () => {
  const figures = (data: Data, more: Data) => {
    const hedge = bot('future_hedge_grid', { ...data, long: side('long') }, more);
    return presentationOf(hedge)
      ?.figures(hedge)
      .find(({ title }) => title === 'Long range')?.value;
  };
  const copy = { copy_type: 'copy_trade', copy_from: '5' };
  expect(figures({ parameter_hidden: true }, copy)).toBe('Hidden by the leader');
  expect(figures({ parameter_hidden: true }, {})).toBe('100 – 200');
});

// Servers omit hidden prices, or send 0.
test.each([undefined, '0'])('a copied futures grid says nothing about a hidden range of %s', (hidden) => {
  const range = { top: hidden, bottom: hidden, moving_bottom: '90', moving_top: '150' };
  const data = { ...gridFields, trend: 'long', ...range, parameter_hidden: true };
  const copy = bot('future_grid_v4', data, { copy_type: 'copy_trade', copy_from: '5' });
  expect(shown(copy, 160).tips).toEqual([]);
  const figures = presentationOf(copy)?.figures(copy) ?? [];
  expect(figures.find(({ title }) => title === 'Price range')?.value).toBe('Hidden by the leader');
  expect(figures.some(({ meaning }) => meaning?.includes('range'))).toBe(false);
});

test.each([
  [8 * 24 * hour, undefined],
  [6 * 24 * hour + 5.5 * hour, 'The signal expires in 06 d 05 h'],
  [3 * hour + 20.5 * minute, 'The signal expires in 03 h 20 min'],
  [-minute, 'The signal has expired: the bot no longer follows it'],
])('shows a warning for a signal that expires in %i ms', (left, text) => {
  expect(signalTip(1e12 + left, 1e12)[0]?.text).toBe(text);
});
test('shows no warning for a signal that never expires', () => expect(signalTip(-1, 1e12)).toEqual([]));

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
    getContainerActiveChildren(bot('order_group', { sub_order_list: children, ...more }));
  expect(activeChildrenOf({ group_sub_types: ['grid'] })).toEqual([
    { hmOrderId: '1', hmOrderType: 'grid' },
    { hmOrderId: '3', hmOrderType: 'grid' },
  ]);
  // If the server lists types by id, bots without one are left out.
  const named = [{ hm_order_id: 3, hm_order_type: 'future_grid_v4' }];
  expect(activeChildrenOf({ group_sub_order_types: named, group_sub_types: ['grid'] })).toEqual([
    { hmOrderId: '3', hmOrderType: 'future_grid_v4' },
  ]);
  expect(getContainerActiveChildren(bot('grid_v5', gridFields))).toEqual([]);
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
  const page = pageOfBot(bot(type, data, more));
  expect(page.name).toBe(name);
  expect({ botDetailParams: undefined, ...page.params }).toMatchObject({ botDetailParams: link });
});

test.each([
  ['futures_lite', '-28.08', '-14.04%'],
  ['futures_smart_trade', '-28.08', '-14.04%'],
])('rounds the loss of %s as other pages do', (type, value, percent) => {
  // The exact loss is −28.072548: it is rounded down.
  const data = { quote_invest: '200', quote_amount: '171.927452', transfer_in: '0', transfer_out: '0' };
  expect(shown(bot(type, { ...data, portfolio: [] }, ended)).total).toMatchObject({ value, percent });
});

test("the yearly rate of a closed copy excludes the leader's profit share, like its total profit", () => {
  const start = Date.UTC(2025, 0);
  const copiedGrid = bot(
    'future_grid_v4',
    {
      total_cost: '500',
      quote_investment: '500',
      extra_margin: '0',
      grid_profit: '0',
      unlock_quote_amount: '600',
      quote_amount_sell: '0',
      share_ratio: '0.1',
    },
    {
      status: 'closed',
      copy_from: '9',
      copy_type: 'copy_trade',
      create_time: start,
      close_time: start + 365 * day,
    },
  );
  const closedGrid = calcGridOrderProfit(copiedGrid, 100);
  // The bot ran for a year. The leader gets 10 of the 100 USDT.
  expect(totalFigure(closedGrid)).toMatchObject({ percent: '+18.00%' });
  expect(figure(closedGrid, 'Total per year')).toBe('18%');
});

test.each([
  ['a running', {}, true],
  ['an ended', ended, false],
])('%s grid with locked funds shows the end of the lock: %o', (_, more, isShown) => {
  const locked = { ...gridFields, locked_order: true, lock_end_time: Date.UTC(2030, 0) };
  const grid = calcGridOrderProfit(bot('future_grid_v4', locked, more), 100);
  const titles = presentationOf(grid)
    ?.figures(grid)
    .map(({ title }) => title);
  expect(titles?.includes('Locked until')).toBe(isShown);
});

test('marks a futures grid that is paid by a bonus', () => {
  const textsOf = (data: Data) =>
    tagsOf(bot('future_grid_v4', { ...gridFields, ...data })).map(({ text }) => text);
  expect(textsOf({ investment_from: 'FUTURE_GRID_BONUS' })).toContain('Bonus');
  expect(textsOf({})).not.toContain('Bonus');
});
