/*
 * Checks the simulated exchange from outside: tests place orders or create bots, move the frozen
 * clock with `jump`, and compare balances, trades and wire records. Each test gets a new world and
 * exchange with 100,000 USDT in the spot account of user 1. Tests that compare two runs set the
 * clock back and build a second exchange on the same market, so both runs see the same prices.
 */
import { beforeEach, expect, test } from 'vitest';
import { createClock } from '../core/clock';
import type { World } from '../core/service';
import { day } from '../core/spans';
import { createMarket } from '../market/market';
import { createExchange, type Exchange } from './exchange';
import { houseAccount } from './ledger';
import { formatMoney, money, parseMoney } from './money';
import { toWire } from './spot/spotOrders';

/** The clock is frozen at this time. Only `jump` moves it. */
const start = Date.UTC(2026, 5, 1);

let world: World;
let exchange: Exchange;
beforeEach(() => {
  world = { clock: createClock(start), market: createMarket(1) };
  world.clock.set(start, true);
  // Without the demo account's history.
  exchange = createExchange(world, false);
  exchange.ledger.move(houseAccount, '1/spot', 'USDT', money(100_000), 'deposit');
});
/** Moves the clock by some milliseconds, and processes all that happens in that time. */
const jump = (time: number) => {
  // The clock has to move first, since `catchUp` plays events up to the clock's current time.
  world.clock.shift(time);
  exchange.catchUp();
};
/**
 * A function rather than a constant, because `world` is replaced before each test.
 */
const btc = () => world.market.find('BTC/USDT')!;

// Exponents are accepted from numbers, where JavaScript itself writes 1e-7 that way, but not from
// strings. The second row checks that 18 decimals survive the round trip.
test.each([
  ['12.50', '12.5'],
  ['-0.000000000000000001', '-0.000000000000000001'],
  [1e-7, '0.0000001'],
  ['1e5', undefined],
  ['', undefined],
  [null, undefined],
])('reads %j as the amount %s', (value, text) => {
  const amount = parseMoney(value);
  expect(amount === undefined ? undefined : formatMoney(amount)).toBe(text);
});

test('fills a limit order when the price reaches it, and keeps the ledger balanced', () => {
  const pair = btc();
  // The market can tell the prices of a day that has not been played yet, so the limit can be set
  // to exactly the lowest price to come.
  const [lowestPrice] = world.market.extremes({ pair, kind: 'last' }, start, start + day);
  const request = { userId: '1', pair, side: 'buy', type: 'limit', amount: money('0.1') } as const;
  const order = exchange.spot.place({ ...request, price: money(lowestPrice.toFixed(2)) });
  const unreachableOrder = exchange.spot.place({ ...request, price: money((lowestPrice / 2).toFixed(2)) });
  expect(exchange.ledger.balance('1/spot', 'BTC')).toBe(0n);
  jump(day);
  // The expected average drops trailing zeros to match the wire format: 60000.50 becomes 60000.5,
  // and 60000.00 becomes 60000.
  expect(toWire(order)).toMatchObject({
    status: 'closed',
    filled: '0.1',
    average: lowestPrice.toFixed(2).replace(/\.?0+$/, ''),
  });
  expect(unreachableOrder.status).toBe('open');
  // Cancelled before the balance is compared, so that only the cost and fee of the filled order
  // may be missing from the deposit.
  exchange.spot.cancel(unreachableOrder);
  const spent = order.cost + order.fee;
  expect(formatMoney(exchange.ledger.balance('1/spot', 'USDT'))).toBe(formatMoney(money(100_000) - spent));
  expect(exchange.ledger.check()).toEqual([]);
});

test('earns the same grid profit whether time runs in small steps or in one jump', () => {
  const price = world.market.price(btc(), start);
  const request = {
    base: 'BTC',
    quote: 'USDT',
    top: String(price * 1.05),
    bottom: String(price * 0.95),
    row: 40,
    grid_type: 'geometric',
    quote_total_investment: '10000',
  };
  const run = (steps: number) => {
    const bot = exchange.holdings.create('1', 'grid_v5', request);
    // With 504 steps, each jump is about 514 seconds, so steps also end between whole seconds.
    for (let step = 0; step < steps; step += 1) jump((3 * day) / steps);
    // Read before the bot is cancelled, so the comparison covers a running grid. The ledger is
    // checked after the sale that closes it.
    const { hm_order_data: data } = exchange.holdings.toWire(bot);
    exchange.holdings.act('1', bot.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
    expect(exchange.ledger.check()).toEqual([]);
    return data;
  };
  const resultOfJump = run(1);
  // The clock must be set back before the exchange is created, which derives its own start from
  // it.
  world.clock.set(start, true);
  exchange = createExchange(world, false);
  exchange.ledger.move(houseAccount, '1/spot', 'USDT', money(100_000), 'deposit');
  // Seven steps an hour.
  expect(run(3 * 24 * 7)).toEqual(resultOfJump);
  // Two grids that never traded would also be equal, so the profit must be at least 1.
  expect(resultOfJump).toHaveProperty('grid_profit', expect.stringMatching(/^[1-9]/));
});

test('created on demand, shared bots have the same trades as if they had always run', () => {
  const price = world.market.price(btc(), start);
  const gridSettings = {
    base: 'BTC',
    quote: 'USDT',
    top: String(price * 1.05),
    bottom: String(price * 0.95),
    row: 40,
  };
  /**
   * Runs for `days[0]` days, creates the leaders' bots that others can copy (in the first call of `allShared`), and runs for
   * `days[1]` more days.
   */
  const run = (days: [before: number, after: number]) => {
    const bot = exchange.holdings.create('1', 'grid_v5', {
      ...gridSettings,
      quote_total_investment: '10000',
    });
    jump(days[0] * day);
    exchange.holdings.allShared();
    jump(days[1] * day);
    expect(exchange.ledger.check()).toEqual([]);
    // The user's own bot is compared too: creating the leaders' bots late must neither repeat nor
    // drop its trades.
    return [bot, ...exchange.holdings.allShared()].map(({ names, history }) => ({
      name: names.bot_name,
      trades: history.trades.map(({ time, side, price: paid, amount }) => [time, side, paid, amount]),
    }));
  };
  // Both runs last five days and differ only in when the shared bots are first requested: on day 0
  // here, on day 4 below.
  const resultOfEarlyStart = run([0, 5]);
  world.clock.set(start, true);
  exchange = createExchange(world, false);
  exchange.ledger.move(houseAccount, '1/spot', 'USDT', money(100_000), 'deposit');
  expect(run([4, 1])).toEqual(resultOfEarlyStart);
  // Loans and dual investments don't trade at the market.
  const botsWithoutTrades = resultOfEarlyStart.filter(({ trades }) => !trades.length).map(({ name }) => name);
  // Also proves that the other bots did trade, as equal but empty lists would show nothing.
  expect(new Set(botsWithoutTrades)).toEqual(new Set(['Quiet money', 'High and low water']));
});

// "spending" is the cost in USDT, "amount" the quantity in BTC.
test.each([
  ['spending', money('100000.5')],
  ['amount', money(50)],
])('rejects a market order for more than the available balance (%s) without a charge', (name, size) => {
  // The first size exceeds the balance by 0.5 USDT. The second does so as long as one BTC costs
  // more than 2,000 USDT.
  const request = { userId: '1', pair: btc(), side: 'buy', type: 'market', [name]: size } as const;
  expect(() => exchange.spot.place(request)).toThrow('insufficient balance');
  expect(formatMoney(exchange.ledger.balance('1/spot', 'USDT'))).toBe('100000');
  expect(exchange.ledger.check()).toEqual([]);
});

test('credits the proceeds of a partly filled sell order at once', () => {
  exchange.ledger.move(houseAccount, '1/spot', 'BTC', money(1000), 'deposit');
  // Just below the latest price, so that the best bids of the order book fill a part of the order at once.
  const price = money((world.market.price(btc(), start) * 0.99999).toFixed(2));
  const order = exchange.spot.place({
    userId: '1',
    pair: btc(),
    side: 'sell',
    type: 'limit',
    amount: money(1000),
    price,
  });
  expect(order).toMatchObject({ status: 'open' });
  expect(order.filled).toBeGreaterThan(0n);
  // The order is still open here, so proceeds must not wait for it to close. The fee is taken from
  // them, whereas a buyer pays it on top of the cost.
  expect(exchange.ledger.balance('1/spot', 'USDT')).toBe(money(100_000) + order.cost - order.fee);
});

test('rejects a grid whose steps earn less than their fees', () => {
  const price = world.market.price(btc(), start);
  const request = {
    base: 'BTC',
    quote: 'USDT',
    top: String(price * 1.02),
    bottom: String(price * 0.98),
    // Steps of 0.02%, while each trade costs a fee of 0.05%.
    row: 200,
    grid_type: 'geometric',
    quote_total_investment: '10000',
  };
  // Buying and selling one step apart would pay 0.1% in fees to earn 0.02%. The grids in the tests
  // above have steps of about 0.25%, which leaves a profit.
  expect(() => exchange.holdings.create('1', 'grid_v5', request)).toThrow('invalid grid range');
});
