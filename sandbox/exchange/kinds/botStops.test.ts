import { expect, test } from 'vitest';
import { createMarket } from '../../market/market';
import { isJsonObject, type JsonObject } from '../../market/wire';
import { usdPriceOf } from '../core';
import { openWithLoan } from '../futures/loan';
import { formatMoney, money, multiply, sumOf } from '../money';
import { checkBooks, openExchange, start, user } from './forTests';

const market = createMarket(1);
const price = market.price(market.find('BTC.PERP/USDT')!, start);
/** The initial price times a factor. */
const at = (factor: number) => (price * factor).toFixed(1);
/** The same for coin-margined pairs, which trade dollars. */
const inverse = (factor: number) => (1 / (price * factor)).toFixed(9);

const range = { top: at(1.1), bottom: at(0.9), row: 30, grid_type: 'geometric' };
const spot = { ...range, base: 'BTC', quote: 'USDT', quote_total_investment: '3000' };
const futures = { ...range, base: 'BTC.PERP', quote: 'USDT', leverage: '2', quote_investment: '3000' };
const coinMargined = {
  ...futures,
  base: 'USDT.PERP',
  quote: 'BTC',
  top: inverse(0.9),
  bottom: inverse(1.1),
  quote_investment: '0.05',
};
const martingaleCoin = {
  base: 'BTC.PERP',
  trend: 'long',
  leverage: '2',
  price_scale_type: 'percentage',
  price_scale_param: '0.02',
  take_profit_ratio: '0.1',
  safety_orders: 8,
  volume_scale: '1',
};
const hedge = {
  base: 'BTC.PERP',
  quote: 'USDT',
  long: { ...futures, trend: 'long' },
  short: { ...futures, trend: 'short' },
};

interface StopCase {
  type: string;
  request: JsonObject;
  /** Changes the price so that the stop-loss is reached. */
  factor: number;
  /** The stop-loss, as the app sends it. */
  stop: JsonObject;
  /** Limit price of the stop, which is not reached with it. Undefined for bots that always close at the market price. */
  limit?: JsonObject;
  canPause?: boolean;
  isCopy?: boolean;
}
const below = { value: at(0.95) };
const above = { value: at(1.05) };
const futuresGrid = { type: 'future_grid_v4', canPause: true };
const cases: Record<string, StopCase> = {
  'long grid': {
    ...futuresGrid,
    request: { ...futures, trend: 'long' },
    factor: 0.94,
    stop: below,
    limit: { limit_price: at(0.945) },
  },
  'short grid': {
    ...futuresGrid,
    request: { ...futures, trend: 'short' },
    factor: 1.06,
    stop: above,
    limit: { limit_price: at(1.055) },
  },
  'neutral grid, lower stop': {
    ...futuresGrid,
    request: { ...futures, trend: 'no_trend' },
    factor: 0.94,
    stop: below,
    limit: { limit_price: at(0.945) },
  },
  'neutral grid, upper stop': {
    ...futuresGrid,
    request: { ...futures, trend: 'no_trend' },
    factor: 1.06,
    stop: { value: '', stop_high_price: at(1.05) },
    limit: { limit_high_price: at(1.055) },
  },
  // Displayed as long: it is short in dollars.
  'coin-margined grid': {
    ...futuresGrid,
    request: { ...coinMargined, trend: 'short' },
    factor: 0.94,
    stop: { value: inverse(0.95) },
    limit: { limit_price: inverse(0.945) },
  },
  'neutral coin-margined grid': {
    ...futuresGrid,
    request: { ...coinMargined, trend: 'no_trend' },
    factor: 1.06,
    // "High" refers to displayed prices.
    stop: { value: '', stop_high_price: inverse(1.05) },
    limit: { limit_high_price: inverse(1.055) },
  },
  'copied grid': {
    ...futuresGrid,
    request: { ...futures, trend: 'long' },
    factor: 0.94,
    stop: below,
    limit: { limit_price: at(0.945) },
    isCopy: true,
  },
  'grid with a loss in dollars': {
    ...futuresGrid,
    request: { ...futures, trend: 'long' },
    factor: 0.94,
    stop: { value: '-50', stop_type: 'profit_amount' },
  },
  hedge: {
    type: 'future_hedge_grid',
    request: hedge,
    factor: 0.94,
    stop: { ...below, trend: 'all', direction: '-1' },
  },
  'futures martingale': {
    type: 'futures_martingale',
    request: { base: 'BTC.PERP', quote: 'USDT', total_invest: '500', portfolio: [martingaleCoin] },
    factor: 0.94,
    stop: below,
  },
  'spot grid': { type: 'grid_v5', canPause: true, request: spot, factor: 0.94, stop: below },
  'loan grid': {
    type: 'gridLeverage',
    request: { ...spot, trend: 'long', leverage: '3' },
    factor: 0.94,
    stop: below,
  },
};

const open = ({ type, request, factor, stop, isCopy }: StopCase) => {
  const { exchange, jump } = openExchange();
  const { holdings } = exchange;
  const leader = isCopy ? holdings.create(user, type, request) : undefined;
  if (leader) leader.share = { id: 'lead', settings: { share_ratio: '0.1' } };
  const bot = holdings.create(user, type, {
    ...request,
    ...(leader && { copy_type: 'copy_trade', copy_from: leader.id }),
  });
  const act = (action: string, body: JsonObject = {}) => holdings.act(user, bot.id, action, body);
  const step = (change: number) => {
    exchange.market.stepCoin('BTC', change, exchange.events.now());
    jump(3000);
  };
  return {
    exchange,
    bot,
    act,
    step,
    setStop: (limit?: JsonObject) =>
      act('trigger_price', {
        list: [
          { type: 'stop-loss', stop_type: limit ? 'price_limit' : 'price', direction: '', ...stop, ...limit },
        ],
      }),
    reachStop: () => step(factor),
    /** Trades since the given number that aren't part of the closing. */
    openedSince: (count: number) =>
      bot.history.trades.slice(count).filter(({ tag }) => tag !== 'close_position'),
  };
};
const names = Object.keys(cases);
const ended = { status: 'canceled', reason: 'loss_stop' };

test.each(names)('the stop-loss of a %s closes it, and nothing is opened afterwards', (name) => {
  const { exchange, bot, setStop, reachStop } = open(cases[name]!);
  setStop();
  reachStop();
  expect(bot).toMatchObject(ended);
  // Also checks that nothing is left in the ledger accounts of ended bots.
  checkBooks(exchange);
});

const pausable = names.filter((name) => cases[name]!.canPause);
const withoutStops = { is_pause_immediate: true, stop_profit_enabled: false, stop_loss_enabled: false };

test.each(pausable)('a paused %s obeys a stop-loss that is set during the pause', (name) => {
  const { exchange, bot, act, setStop, reachStop, openedSince } = open(cases[name]!);
  act('pause', withoutStops);
  setStop();
  const count = bot.history.trades.length;
  reachStop();
  expect(bot).toMatchObject(ended);
  expect(openedSince(count)).toEqual([]);
  checkBooks(exchange);
});

// Spot grids keep their stops during a pause.
test.each(pausable.filter((name) => cases[name]!.type === 'future_grid_v4'))(
  'a %s that was paused without its stop-loss ends when it is resumed beyond it, and opens nothing',
  (name) => {
    const { exchange, bot, act, setStop, step, reachStop, openedSince } = open(cases[name]!);
    setStop();
    act('pause', withoutStops);
    reachStop();
    expect(bot.status).toBe('open');
    const count = bot.history.trades.length;
    act('resume');
    step(1);
    expect(bot).toMatchObject(ended);
    expect(openedSince(count)).toEqual([]);
    checkBooks(exchange);
  },
);

const limited = names.filter((name) => cases[name]!.limit);

test.each(limited)('a %s whose stop-loss waits for its limit price only closes', (name) => {
  const { factor, limit } = cases[name]!;
  const { exchange, bot, act, setStop, step, reachStop, openedSince } = open(cases[name]!);
  const investment = bot.pair.quote === 'BTC' ? '0.05' : '3000';
  const isFalling = factor < 1;
  setStop(limit);
  // Would pause the grid without its stop.
  act('pause', {
    ...withoutStops,
    is_pause_immediate: false,
    trigger_pause_price_down: bot.pair.quote === 'BTC' ? inverse(1.3) : at(0.8),
    trigger_pause_price_up: bot.pair.quote === 'BTC' ? inverse(0.8) : at(1.3),
  });
  // Passes the limit price, too.
  reachStop();
  expect(bot.bot.record()).toMatchObject({ tpsl_close_pending: true, reason_by: 'loss_stop' });
  const count = bot.history.trades.length;
  for (let i = 0; i < 4; i += 1) step(isFalling ? 0.97 : 1.03);
  for (const [action, body] of [
    ['adjust_params', { quote_investment: investment }],
    ['resume', {}],
    ['pause', withoutStops],
    ['leverage', { leverage: '3' }],
  ] as const)
    expect(() => act(action, body)).toThrow(/INVALID_STATUS|not/);
  // Added margin is no reason to trade again.
  act('transfer', { type: 'margin', direction: 'in', amount: '0.01' });
  step(1);
  // The order that closes the position.
  expect(bot.bot.orders?.()).toHaveLength(1);
  expect(openedSince(count)).toEqual([]);
  expect(bot.status).toBe('open');
  step(isFalling ? 1.2 : 0.83);
  expect(bot).toMatchObject({ ...ended, finalRecord: { tpsl_close_pending: false } });
  expect(openedSince(count)).toEqual([]);
  checkBooks(exchange);
});

test('a grid whose reached stop waits for its limit price trades again once the stop is removed', () => {
  const { exchange, bot, act, setStop, step, reachStop } = open(cases['long grid']!);
  setStop(cases['long grid']!.limit);
  reachStop();
  expect(bot.bot.orders?.()).toMatchObject([{ side: 'sell' }]);
  act('trigger_price', { list: [{ type: 'stop-loss', value: '' }] });
  expect(bot.bot.orders?.()?.length).toBeGreaterThan(1);
  const record = bot.bot.record();
  expect(isJsonObject(record) && [record.tpsl_close_pending, record.reason_by]).toEqual([false, undefined]);
  const count = bot.history.trades.length;
  step(1.03);
  expect(bot.history.trades.length).toBeGreaterThan(count);
  checkBooks(exchange);
});

test('a take-profit that waits for its limit price leaves the stop-loss active, also one that is set then', () => {
  const { exchange, bot, act, setStop, step, reachStop, openedSince } = open(cases['long grid']!);
  const profitStop = {
    type: 'stop-profit',
    stop_type: 'price_limit',
    value: at(1.03),
    limit_price: at(1.06),
  };
  act('trigger_price', { list: [profitStop] });
  step(1.04);
  // Back in front of the take-profit, so that the grid could trade.
  step(0.97);
  const count = bot.history.trades.length;
  setStop();
  expect(bot.bot.record()).toMatchObject({ tpsl_close_pending: true, reason_by: 'profit_stop' });
  step(0.98);
  expect(bot.status).toBe('open');
  reachStop();
  expect(bot).toMatchObject(ended);
  expect(openedSince(count)).toEqual([]);
  checkBooks(exchange);
});

test.each(['long grid', 'futures martingale', 'spot grid', 'loan grid'])(
  'a %s whose start price is beyond its stop-loss ends without a trade',
  (name) => {
    const { request } = cases[name]!;
    const opening = { condition: at(0.93), condition_direction: '-1' };
    const { exchange, bot, step } = open({
      ...cases[name]!,
      request: { ...request, ...opening, loss_stop: at(0.95), loss_stop_type: 'price' },
    });
    expect(bot.status).toBe('open');
    step(0.92);
    expect(bot).toMatchObject(ended);
    expect(bot.history.trades).toEqual([]);
    checkBooks(exchange);
  },
);

/** Changes that start the watch of the stops again. */
const changesWhileCounting: Record<string, [action: string, body: JsonObject]> = {
  'long grid': ['transfer', { type: 'margin', direction: 'in', amount: '10' }],
  'grid with a loss in dollars': ['adjust_params', { quote_investment: '100' }],
  hedge: ['trigger_price', { list: [{ trend: 'all', type: 'stop-profit', value: at(1.3), direction: '1' }] }],
  'futures martingale': ['trigger_price', { list: [{ type: 'stop-profit', value: at(1.3) }] }],
  'spot grid': ['transfer', { type: 'investment', direction: 'in', amount: '1000' }],
};

test.each(Object.entries(changesWhileCounting))(
  'the delayed stop-loss of a %s counts on while the bot changes, and from 0 after the price has returned',
  (name, [action, body]) => {
    const { exchange, bot, act, setStop, step, reachStop } = open(cases[name]!);
    const pass = (seconds: number) => {
      for (let i = 0; i < seconds; i += 3) step(1);
    };
    setStop({ stop_delay: 30, ...(!cases[name]!.stop.stop_type && { stop_type: 'price' }) });
    reachStop();
    pass(15);
    step(1.06);
    step(1 / 1.06);
    pass(18);
    act(action, body);
    pass(6);
    expect(bot.status).toBe('open');
    pass(6);
    expect(bot).toMatchObject(ended);
    checkBooks(exchange);
  },
);

test('a stop by loss counts profit that was paid out', () => {
  const { exchange, bot, act, step } = open({
    ...cases['spot grid']!,
    request: { ...spot, row: 100, quote_total_investment: '20000' },
  });
  for (let i = 0; i < 30; i += 1) step(i % 2 ? 1 / 0.97 : 0.97);
  const profit = Number(formatMoney(bot.bot.extractable!()));
  expect(profit).toBeGreaterThan(5);
  const coins = exchange.ledger.coinsOf(bot.ledgerAccount);
  const value = sumOf(coins, ([coin, amount]) => multiply(usdPriceOf(exchange, coin), amount));
  const total = Number(formatMoney(value)) - 20_000;
  const stop = { type: 'stop-loss', stop_type: 'profit_amount', value: String(total - profit / 2) };
  act('trigger_price', { list: [stop] });
  act('take_profit');
  step(1);
  expect(bot.status).toBe('open');
});

test('a stop by loss counts the loss of a part of a futures grid that was closed before', () => {
  const { exchange, bot, act, step } = open(cases['long grid']!);
  const balance = () => Number(formatMoney(exchange.ledger.balance(`${user}/spot`, 'USDT')));
  const before = balance() + 3000;
  act('trigger_price', { list: [{ type: 'stop-loss', stop_type: 'profit_amount', value: '-150' }] });
  step(0.98);
  act('reduce', { amount: '0.02' });
  for (let i = 0; i < 100 && bot.status === 'open'; i += 1) step(0.998);
  expect(bot).toMatchObject(ended);
  expect(balance() - before).toBeGreaterThan(-160);
  checkBooks(exchange);
});

test('a hedge that a bonus pays for names the stop that has ended its grids', () => {
  const { exchange, jump } = openExchange();
  const bot = openWithLoan(
    exchange,
    user,
    { coin: 'USDT', amount: money(6000), isProfitForExchange: true },
    () => exchange.holdings.create(user, 'future_hedge_grid', { ...hedge, loss_stop: at(0.95) }),
  );
  exchange.market.stepCoin('BTC', 0.94, exchange.events.now());
  jump(3000);
  expect(bot).toMatchObject({ ...ended, finalRecord: { long: { reason_by: 'loss_stop' } } });
  checkBooks(exchange);
});
