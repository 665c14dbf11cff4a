import { expect, test } from 'vitest';
import { queryMaxProfitWithDrawn } from '@/bot/change/money/arbitrageMargin';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { mainRecordNameOf } from '@/bot/read/innerRecords';
import { day } from '@/network/clock/spans';
import { createClock } from '../../../sandbox/core/clock';
import type { Holding } from '../../../sandbox/exchange/bots/bot';
import { readBot } from '../../../sandbox/exchange/bots/botRecords';
import { copyOf } from '../../../sandbox/exchange/bots/copies';
import { requirePair } from '../../../sandbox/exchange/core';
import { createExchange, type Exchange } from '../../../sandbox/exchange/exchange';
import { houseAccount } from '../../../sandbox/exchange/ledger';
import { formatMoney, money } from '../../../sandbox/exchange/money';
import { createMarket } from '../../../sandbox/market/market';
import type { JsonObject } from '../../../sandbox/market/wire';
import { calcGridOrderProfit } from './calcGridOrderProfit';

const start = Date.UTC(2026, 5, 1);

/** Creates an exchange with one user who has a balance. */
const startExchange = () => {
  const clock = createClock(start);
  // "true" stops the clock.
  clock.set(start, true);
  // 1 is the seed of the prices.
  const world = { clock, market: createMarket(1) };
  // "false" omits the history of the demo account, which takes long to play.
  const exchange = createExchange(world, false);
  for (const [coin, amount] of [
    ['USDT', 50_000],
    ['BTC', 2],
  ] as const)
    exchange.ledger.move(houseAccount, '1/spot', coin, money(amount), 'deposit');
  const balance = (coin: string) => Number(formatMoney(exchange.ledger.balance('1/spot', coin)));
  /** Advances the clock by a number of milliseconds, and runs the bots up to then. */
  const jump = (time: number) => {
    clock.shift(time);
    exchange.catchUp();
    expect(exchange.ledger.check()).toEqual([]);
  };
  /** Multiplies the price of a coin, and gives the bots two seconds to react. */
  const step = (coin: string, factor: number) => {
    world.market.stepCoin(coin, factor, clock.now());
    jump(2000);
  };
  const create = (type: string, request: JsonObject) => exchange.holdings.create('1', type, request);
  /** The bot with the profit that the app calculates. */
  const shown = (bot: Holding) => {
    const order = convertToExchangeOrder(JSON.parse(JSON.stringify(exchange.holdings.toWire(bot))));
    if (!order) throw new Error('The app shows no such bot');
    const latest = (symbol: string) => {
      const pair = world.market.find(symbol);
      return pair && { latest: world.market.price(pair, clock.now()) };
    };
    // Closed bots are valued at their closing price.
    const price = order.isRunning ? (latest(order.symbol)?.latest ?? 0) : 0;
    const botWithProfit = calcGridOrderProfit(order, price, { get: latest });
    // Futures martingales have two records. The total profit isn't in their main one.
    const name = order.exchangeMTGOrder ? 'exchangeMTGOrder' : mainRecordNameOf(order.orderType);
    const record =
      botWithProfit.exchangeCopyBotOrder?.group_info ??
      (name && (botWithProfit[name] as unknown as JsonObject));
    return { order, profit: Number(record?.totalProfit ?? 0), trade: botWithProfit.exchangeSmartTradeOrder };
  };
  return { world, exchange, balance, jump, step, create, shown };
};

/** Last value in the profit chart of a bot. */
const drawnProfit = (exchange: Exchange, bot: Holding) => {
  const [last] = (readBot(exchange, bot, 'history_chart', {}) as JsonObject[]).slice(-1);
  return Number(last?.total_profit);
};

const btc = { base: 'BTC.PERP', quote: 'USDT' };
/** Settings of a futures grid between two prices. `row`: number of its levels. */
const grid = { ...btc, top: '80000', bottom: '60000', row: 40, grid_type: 'arithmetic', leverage: '3' };
const coinGrid = {
  base: 'USDT.PERP',
  quote: 'BTC',
  top: '0.0000166',
  bottom: '0.0000125',
  row: 20,
  grid_type: 'geometric',
  leverage: '2',
  quote_investment: '0.2',
  // An older name of "coin_margin".
  ui_extra_data: JSON.stringify({ mode: 'coin_m' }),
};

/** Settings of a martingale. */
const martingaleTerms = {
  leverage: '4',
  price_scale_param: '0.01',
  safety_orders: 4,
  volume_scale: '1.5',
  take_profit_ratio: '0.01',
};

const spotGrid = { top: '80000', bottom: '60000', row: 40, grid_type: 'geometric' };

const loanGrid = { ...spotGrid, base: 'BTC', quote: 'USDT', earn_coin: 'USDT' };

const bots: [name: string, type: string, request: JsonObject][] = [
  [
    'a long futures grid',
    'future_grid_v4',
    { ...grid, trend: 'long', quote_investment: '3000', extra_margin_amount: '200' },
  ],
  ['a short futures grid', 'future_grid_v4', { ...grid, trend: 'short', quote_investment: '3000' }],
  [
    'a neutral futures grid',
    'future_grid_v4',
    { ...grid, trend: 'no_trend', quote_total_investment: '3000' },
  ],
  [
    'a hedge of two grids',
    'future_hedge_grid',
    {
      ...btc,
      extra_margin: '300',
      long: { ...grid, quote_investment: '2000' },
      short: { ...grid, row: 25, quote_investment: '1500', leverage: '5' },
    },
  ],
  [
    'a martingale',
    'futures_martingale',
    {
      ...btc,
      total_invest: '2000',
      portfolio: [{ ...btc, ...martingaleTerms, trend: 'long' }],
    },
  ],
  [
    'a short martingale',
    'futures_martingale',
    { ...btc, ...martingaleTerms, trend: 'short', total_invest: '2000' },
  ],
  ['a smart trade', 'futures_smart_trade', { ...btc, side: 'BUY', leverage: '5', quote_invest: '1000' }],
  ['an arbitrage', 'fsa', { base: 'BTC', quote: 'USDT', leverage: '3', investment: '5000' }],
  [
    'a coin-margined arbitrage',
    'cm_fsa',
    { base: 'BTC', quote: 'USDT', investment: '5000', auto_settlement: true },
  ],
  ['a coin-margined grid', 'future_grid_v4', { ...coinGrid, trend: 'short' }],
  ['a spot grid', 'grid_v5', { ...spotGrid, base: 'BTC', quote: 'USDT', quote_total_investment: '5000' }],
  [
    'a spot grid in bitcoin',
    'gridV4',
    { ...spotGrid, base: 'ETH', quote: 'BTC', top: '0.06', bottom: '0.03', quote_total_investment: '0.2' },
  ],
  [
    'a grid with borrowed dollars',
    'gridLeverage',
    { ...loanGrid, trend: 'long', leverage: '3', quote_total_investment: '2000' },
  ],
  [
    'a grid with borrowed coins',
    'gridLeverageShort',
    { ...loanGrid, trend: 'short', leverage: '3', quote_total_investment: '2000' },
  ],
  [
    'a loan on coins',
    'gridLoan',
    { ...loanGrid, earn_coin: 'BTC', trend: 'long', leverage: '1', base_total_investment: '0.1' },
  ],
  [
    'a spot martingale',
    'martingale',
    { quote: 'USDT', total_invest: '2000', coins: [{ base: 'BTC', ...martingaleTerms }] },
  ],
  [
    'a rebalance',
    'smart_rebalance',
    {
      quote: 'USDT',
      investment: '3000',
      portfolio: [
        { base: 'BTC', percent: '0.6' },
        { base: 'ETH', percent: '0.4' },
      ],
    },
  ],
];

test.each(bots)(
  '%s has the same result for short and long time steps, and shows the profit that is paid out',
  (_name, type, request) => {
    /** The coin in which the bot pays out. */
    const coin = String(request.earn_coin ?? request.quote);
    const live = (steps: number) => {
      const { exchange, create, jump, shown, balance } = startExchange();
      const [before, coinsBefore] = [balance(coin), balance('BTC')];
      const bot = create(type, request);
      const invested = before - balance(coin);
      for (let i = 0; i < steps; i += 1) jump((7 * day) / steps);
      const running = shown(bot);
      expect(drawnProfit(exchange, bot)).toBeCloseTo(running.profit, coin === 'BTC' ? 7 : 2);
      const data = exchange.holdings.toWire(bot).hm_order_data;
      if (bot.status === 'open')
        exchange.holdings.act('1', bot.id, 'cancel', { convert_into_earn_coin: true });
      // Coins that are too few to be sold are paid out as coins.
      const bitcoin = Number(formatMoney(exchange.priceOf(requirePair(exchange, 'BTC', 'USDT'))));
      const rest = coin === 'USDT' ? (balance('BTC') - coinsBefore) * bitcoin : 0;
      const earned = balance(coin) - before + rest;
      // Bots that earn bitcoin also pay out dollars that are too few to buy bitcoin. `earned` doesn't include them.
      const coinDigits = request.earn_coin === 'BTC' ? 6 : 8;
      const digits = coin === 'BTC' ? coinDigits : 3;
      expect(shown(bot).profit).toBeCloseTo(earned, digits);
      expect(exchange.positions.heldBy(bot.ledgerAccount)).toEqual([]);
      expect(exchange.ledger.coinsOf(bot.ledgerAccount)).toEqual([]);
      expect(exchange.ledger.check()).toEqual([]);
      // The cost of closing is little more than the fee.
      expect(Math.abs(running.profit - earned)).toBeLessThan(invested * 0.01);
      return { data, profit: running.profit, earned };
    };
    const jumped = live(1);
    expect(live(7 * 24)).toEqual(jumped);
  },
);

/** Request for a short position, as a one-click position or a smart trade. */
const lite = { ...btc, side: 'SELL', leverage: '10', quote_invest: '500' };
/** Take-profit and stop-loss of a one-click position. */
const guards = (profit: object, loss: object) => JSON.stringify({ profit, loss });
/** A stop-loss that is too far away to be reached. */
const quiet = { mode: 'simple_rate', details: [{ value: '-0.9' }] };

/** Bots with price changes, the last of which causes the resulting state. */
const ends: [name: string, type: string, request: JsonObject, factors: number[], after: object][] = [
  [
    'closes a long grid at its stop-loss',
    'future_grid_v4',
    { ...grid, trend: 'long', quote_investment: '3000', loss_stop: '64000' },
    [0.98, 0.9],
    { status: 'canceled', reason: 'loss_stop' },
  ],
  [
    'closes a short grid at its profit-based stop',
    'future_grid_v4',
    {
      ...grid,
      trend: 'short',
      quote_investment: '3000',
      profit_stop: '0.04',
      profit_stop_type: 'profit_ratio',
    },
    [0.99, 0.95],
    { reason: 'profit_stop' },
  ],
  [
    'liquidates a grid',
    'future_grid_v4',
    { ...grid, trend: 'long', leverage: '10', quote_investment: '3000' },
    [0.75],
    { reason: 'force_liquidation' },
  ],
  [
    'closes a hedge at the total profit',
    'future_hedge_grid',
    {
      ...btc,
      profit_stop: '100',
      profit_stop_type: 'profit_amount',
      long: { ...grid, quote_investment: '2000' },
      short: { ...grid, quote_investment: '500' },
    },
    [1.01, 1.08],
    { reason: 'profit_stop' },
  ],
  [
    'closes a short position at its return',
    'futures_lite',
    // With a leverage of 10, a return of 30% is reached after a price change of 3%.
    { ...lite, tp_sl_params: guards({ mode: 'simple_rate', details: [{ value: '0.3' }] }, quiet) },
    [0.975, 0.99],
    { reason: 'profit_stop' },
  ],
  [
    'closes a short position after a reversal',
    'futures_lite',
    { ...lite, tp_sl_params: guards({ mode: 'simple_trailing', trailing: { draw_down: '0.02' } }, quiet) },
    [0.95, 1.01, 1.015],
    { reason: 'profit_stop' },
  ],
  // Smart trades end with the reason of their position, which has another name for a liquidation than grids.
  ['liquidates a position', 'futures_smart_trade', lite, [1.1], { reason: 'TAKEOVER' }],
  [
    'keeps a position that waits for its price',
    'futures_lite',
    { ...lite, mode: 'Limit', price: '90000' },
    [1.05],
    { status: 'open' },
  ],
];

test.each(ends)('%s', (_name, type, request, factors, after) => {
  const { exchange, create, step, balance, shown } = startExchange();
  const before = balance('USDT');
  const bot = create(type, request);
  for (const factor of factors.slice(0, -1)) {
    step('BTC', factor);
    expect(bot.status).toBe('open');
  }
  step('BTC', factors.at(-1) ?? 1);
  const { status, reason } = bot;
  expect({ status, reason }).toMatchObject(after);
  if (bot.status === 'open') exchange.holdings.act('1', bot.id, 'cancel', {});
  const { hm_order_data: data } = exchange.holdings.toWire(bot);
  // The profit of one-click positions is their final balance minus the investment of 500.
  const profit =
    type === 'futures_lite' ? Number((data as JsonObject).quote_amount) - 500 : shown(bot).profit;
  expect(profit).toBeCloseTo(balance('USDT') - before, 3);
  expect(drawnProfit(exchange, bot)).toBeCloseTo(profit, 3);
  expect(exchange.ledger.coinsOf(bot.ledgerAccount)).toEqual([]);
});

test('adds and withdraws funds of running bots, and closes one side of a hedge', () => {
  const { exchange, create, step, jump, balance, shown } = startExchange();
  const before = balance('USDT');
  const act = (bot: ReturnType<typeof create>, action: string, body: JsonObject) =>
    exchange.holdings.act('1', bot.id, action, body);
  const long = create('future_grid_v4', { ...grid, trend: 'long', quote_investment: '3000' });
  const hedge = create('future_hedge_grid', {
    ...btc,
    long: { ...grid, quote_investment: '2000' },
    short: { ...grid, quote_investment: '2000' },
  });
  const trade = create('futures_smart_trade', lite);
  for (const bot of [long, hedge, trade])
    act(bot, 'transfer', { type: 'margin', direction: 'in', amount: '400' });
  act(long, 'transfer', { type: 'investment', direction: 'in', amount: '1000' });
  act(trade, 'add_position', { quote_invest: '500' });
  // Investments of 7,500, margins of 1,200, and additions of 1,500.
  expect(balance('USDT')).toBeCloseTo(before - 7500 - 1200 - 1500, 6);
  jump(5 * day);
  act(long, 'transfer', { type: 'profit', direction: 'out', amount: '1' });
  expect(() => act(long, 'transfer', { type: 'profit', direction: 'out', amount: '900' })).toThrow('at most');
  expect(() => act(hedge, 'transfer', { type: 'margin', direction: 'out', amount: '401' })).toThrow(
    'at most',
  );
  act(long, 'adjust_params', { type: 'adjust_params', top: '85000', row: 30, quote_investment: '500' });
  // Investments of 3,000 and 1,000, and the 500 that the last change has added.
  expect(exchange.holdings.toWire(long).hm_order_data).toMatchObject({
    top: '85000',
    row: 30,
    quote_investment: '4500',
    extra_margin: '400',
  });
  // Funding is paid three times a day.
  expect(long.bot.lists?.incomes?.({})).toMatchObject({ results: { length: 15 } });
  act(hedge, 'cancel', { short: { convert_into_earn_coin: true } });
  expect(exchange.holdings.toWire(hedge)).toMatchObject({
    status: 'open',
    hm_order_data: { long: { status: 'running' }, short: { status: 'canceled', position: '0' } },
  });
  act(long, 'pause', { trigger_pause_price_down: '68000' });
  step('BTC', 0.97);
  expect(exchange.holdings.toWire(long)).toMatchObject({ hm_order_data: { status: 'paused' } });
  // Closes a part of the position.
  act(trade, 'liquidate', { quantity: '0.05' });
  const running = [long, hedge, trade].map((bot) => shown(bot).profit);
  for (const bot of [long, hedge, trade]) act(bot, 'cancel', {});
  const ended = [long, hedge, trade].map((bot) => shown(bot).profit);
  expect(ended.reduce((sum, profit) => sum + profit, 0)).toBeCloseTo(balance('USDT') - before, 3);
  // The displayed profit differs from the final one only by the closing fee.
  for (const [i, profit] of ended.entries()) expect(Math.abs(profit - (running[i] ?? 0))).toBeLessThan(15);
});

test.each([
  ['after a fall', 0.8, true],
  ['after a rise, which takes up the margin of the short position', 1.2, false],
])('the exchange pays out as much funding of an arbitrage as the app offers %s', (_, factor, isFree) => {
  const { world, exchange, create, step, jump, shown } = startExchange();
  const bot = create('fsa', { base: 'BTC', quote: 'USDT', leverage: '2', investment: '20000' });
  jump(20 * day);
  step('BTC', factor);
  const perpetual = requirePair(exchange, 'BTC.PERP', 'USDT');
  const legs = shown(bot).order.exchangeFSAOrder;
  if (!legs) throw new Error('no arbitrage');
  const offered = queryMaxProfitWithDrawn(legs, world.market.price(perpetual, exchange.events.now()));
  expect(Number(offered) > 0).toBe(isFree);
  expect(Math.floor(Number(formatMoney(bot.bot.extractable?.() ?? 0n)))).toBe(Number(offered));
});

test.each(['fsa', 'cm_fsa'])('an arbitrage (%s) changes both positions by the same amount', (type) => {
  const { exchange, create, step, jump, balance, shown } = startExchange();
  const before = balance('USDT');
  const bot = create(type, { base: 'BTC', quote: 'USDT', leverage: '2', investment: '5000' });
  const act = (action: string, body: JsonObject) => exchange.holdings.act('1', bot.id, action, body);
  /** Starts a transfer, and checks that no other one is accepted until it has ended. */
  const move = (direction: string, amount: string) => {
    act('transfer', { type: 'investment', direction, amount });
    expect(() => act('transfer', { type: 'investment', direction: 'in', amount: '100' })).toThrow(
      'under way',
    );
  };
  move('in', '1000');
  jump(5000);
  step('BTC', 1.2);
  move('out', '2000');
  jump(5000);
  expect(() => act('transfer', { type: 'investment', direction: 'out', amount: '4000' })).toThrow('at most');
  // 4,000 are still invested. Price changes cancel out, so only fees are lost.
  expect(balance('USDT') + 4000 - before).toBeLessThan(0.01);
  expect(Math.abs(shown(bot).profit)).toBeLessThan(40);

  // The change is interrupted after its first half: 500 of the 1,000 are invested.
  move('in', '1000');
  act('interrupt', {});
  expect(Math.abs(balance('USDT') + 4500 - before)).toBeLessThan(4);
  // The investment is what the user has paid, less what came back.
  const { investment } = exchange.holdings.toWire(bot).hm_order_data;
  expect(Number(investment)).toBeCloseTo(before - balance('USDT'), 6);
  expect(() => act('interrupt', {})).toThrow('no change');
  act('cancel', {});
  expect(Math.abs(balance('USDT') - before)).toBeLessThan(40);
  expect(exchange.ledger.coinsOf(bot.ledgerAccount)).toEqual([]);
});

test('does not count the price difference between a coin and its perpetual as funding', () => {
  const { exchange, create, step } = startExchange();
  const bot = create('cm_fsa', { base: 'BTC', quote: 'USDT', investment: '5000' });
  step('BTC', 1.2);
  exchange.holdings.act('1', bot.id, 'cancel', {});
  // No funding was due within these seconds.
  expect(exchange.holdings.toWire(bot).hm_order_data).toMatchObject({
    total_funding_fee: '0',
    realized_funding_fee_value: '0',
  });
});

test.each(['grid_v5', 'copy_bot'])(
  'a copied %s shows the profit that is paid out, also after closing',
  (type) => {
    const { exchange, create, jump, balance, shown } = startExchange();
    const leader = exchange.holdings.allShared().find(({ kind }) => kind.type === type);
    if (!leader) throw new Error(`Nobody has published a ${type}`);
    const before = balance('USDT');
    const copy = create(type, copyOf(leader, '2000'));
    jump(5 * day);
    const running = shown(copy).profit;
    exchange.holdings.act('1', copy.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
    const earned = balance('USDT') - before;
    const paidShare = Number(exchange.holdings.toWire(copy).hm_order_data.given_share_profit);
    // The leader gets 10% of the profit.
    expect(paidShare).toBeCloseTo(Math.max(0, earned + paidShare) / 10, 6);
    expect(shown(copy).profit).toBeCloseTo(earned, 6);
    // The difference is the closing fee.
    expect(Math.abs(running - earned - paidShare)).toBeLessThan(4);
  },
);

test('a smart trade shows its unrealized profit, and then the realized one', () => {
  const { create, step, balance, shown, exchange } = startExchange();
  const before = balance('USDT');
  // Without a price to buy at, the bot spends the amount immediately.
  const request = { base: 'BTC', quote: 'USDT', smart_type: 'smart_trade', buy: '0', amount: '1000' };
  const bot = create('smartTrade', { ...request, profit_stop: '90000' });
  const percent = () => shown(bot).trade?.profitPercent;
  step('BTC', 1.1);
  expect(percent()).toBeCloseTo(10, 0);
  // Far above the take-profit, which closes the bot.
  step('BTC', 1.5);
  expect(bot.status).toBe('closed');
  expect(exchange.ledger.coinsOf(bot.ledgerAccount)).toEqual([]);
  // 1,000 dollars were invested.
  expect(percent()).toBeCloseTo((balance('USDT') - before) / 10, 1);
});

test('the profit chart of a bot is in its quote coin, even if its coins were sold for dollars', () => {
  const { exchange, jump, create, shown } = startExchange();
  const range = {
    base: 'DOT',
    quote: 'BTC',
    top: '0.0002',
    bottom: '0.00005',
    row: 10,
    grid_type: 'geometric',
  };
  const bot = create('gridV4', { ...range, quote_total_investment: '0.1' });
  jump(day);
  exchange.holdings.act('1', bot.id, 'cancel', { close_sell_model: 'TO_USDT' });
  expect(drawnProfit(exchange, bot)).toBeCloseTo(shown(bot).profit, 3);
});

test('a portfolio without rebalancing has no rebalancing profit, also after closing', () => {
  const { exchange, step, create, shown } = startExchange();
  const portfolio = ['BTC', 'ETH'].map((base) => ({ base, percent: '0.5' }));
  const bot = create('smart_rebalance', { quote: 'USDT', investment: '400', portfolio });
  step('BTC', 1.1);
  exchange.holdings.act('1', bot.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  const { order, profit } = shown(bot);
  expect(order.exchangeSROrder?.profit).toBe(0);
  expect(profit).toBeGreaterThan(10);
});
