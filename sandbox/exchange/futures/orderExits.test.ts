import { beforeEach, expect, test } from 'vitest';
import { createClock } from '../../core/clock';
import type { World } from '../../core/service';
import { createMarket } from '../../market/market';
import { createExchange, type Exchange } from '../exchange';
import { houseAccount } from '../ledger';
import { absolute, formatMoney, type Money, money, roundDown } from '../money';
import type { FuturesOrder, FuturesRequest } from './order';

// What the stop-loss and take-profit of an order close: what the order has opened, to the last digit.

const start = Date.UTC(2026, 5, 1);
let world: World;
let exchange: Exchange;
beforeEach(() => {
  world = { clock: createClock(start), market: createMarket(1) };
  // `true` stops the clock, so that only `jump` moves it.
  world.clock.set(start, true);
  exchange = createExchange(world, false);
  for (const [coin, amount] of [
    ['USDT', 100_000],
    ['BTC', 2],
  ] as const)
    exchange.ledger.move(houseAccount, '1/trader', coin, money(amount), 'deposit');
  exchange.positions.pushAccount('1');
});
const jump = (time: number) => {
  world.clock.shift(time);
  exchange.catchUp();
  expect(exchange.ledger.check()).toEqual([]);
};

/** Where and how an order opens a position. */
interface Terms {
  symbol: string;
  side: 'BUY' | 'SELL';
  isHedge?: boolean;
  /** Quantity of the order. Large enough to be filled in two parts. */
  quantity: string;
}

const terms: Record<string, Terms> = {
  long: { symbol: 'BTC.PERP/USDT', side: 'BUY', quantity: '0.40001' },
  short: { symbol: 'BTC.PERP/USDT', side: 'SELL', quantity: '0.40001' },
  'long beside a short': { symbol: 'BTC.PERP/USDT', side: 'BUY', quantity: '0.40001', isHedge: true },
  'short beside a long': { symbol: 'BTC.PERP/USDT', side: 'SELL', quantity: '0.40001', isHedge: true },
  // Selling dollars means buying the coin.
  'coin-margined': { symbol: 'USDT.PERP/BTC', side: 'SELL', quantity: '40001' },
};

const createTrader = ({ symbol, side, isHedge = false, quantity }: Terms) => {
  if (isHedge) exchange.futures.settings.setMode('1', 'OPENCLOSE');
  const pair = world.market.find(symbol)!;
  const isBuy = side === 'BUY';
  const closingSide = isBuy ? 'SELL' : 'BUY';
  const positionSide = isBuy ? 'LONG' : 'SHORT';
  /** The latest price, changed by a fraction in favour of the position. */
  const priceAt = (change: number) =>
    money(
      (world.market.price(pair, world.clock.now()) * (1 + (isBuy ? change : -change))).toFixed(pair.decimals),
    );
  const whole = money(quantity);
  const place = (details: Partial<FuturesRequest> = {}) =>
    exchange.futures.place({
      userId: '1',
      pair,
      side,
      type: details.price ? 'LIMIT' : 'MARKET_QTY',
      positionSide: isHedge ? positionSide : 'BOTH',
      price: 0n,
      quantity: whole,
      ...details,
    });
  const size = (heldSide = positionSide) =>
    absolute(exchange.positions.of('1').find((position) => position.side === heldSide)?.size ?? 0n);
  /** Moves the price against the position, or in its favour, and waits until all parts are filled. */
  const move = (change: number, wait = 12_000) => {
    // The price of a coin-margined pair is 1 ÷ that of the coin.
    const factor = 1 + (isBuy ? change : -change);
    world.market.stepCoin('BTC', symbol.startsWith('USDT') ? 1 / factor : factor, world.clock.now());
    jump(wait);
  };
  const attach = (
    owner: { orderId?: string; triggerId?: string },
    change: number,
    closed: Money = 0n,
    limit: Money = 0n,
  ) =>
    exchange.futures.triggers.create({
      userId: '1',
      pair,
      side: closingSide,
      type: limit ? 'LIMIT' : closed ? 'MARKET_QTY' : 'CLOSE',
      positionSide,
      priceKind: 'last',
      comparison: change > 0 === isBuy ? 'GREATER_EQUAL' : 'LESS_EQUAL',
      price: priceAt(change),
      limit,
      quantity: closed,
      spending: 0n,
      ...owner,
    });
  return { pair, whole, positionSide, closingSide, priceAt, place, size, move, attach } as const;
};
type Trader = ReturnType<typeof createTrader>;

const closeAll = ({ place, size, closingSide, positionSide }: Trader) =>
  place({ side: closingSide, quantity: size(), isReduceOnly: true, positionSide });

/** What happens between placing a limit order and reaching its exits. Moves of the price are fractions. */
const events: Record<string, (trader: Trader, order: FuturesOrder) => void> = {
  filled: ({ move }) => move(-0.03),
  'half filled': ({ move }) => move(-0.03, 2000),
  'half filled and cancelled': ({ move }, order) => {
    move(-0.03, 2000);
    exchange.futures.cancel(order);
  },
  // The second half opens a new position.
  'half filled, closed manually, and filled': (trader) => {
    trader.move(-0.03, 2000);
    closeAll(trader);
    jump(12_000);
  },
};

test.each(
  Object.entries(terms).flatMap(([market, given]) =>
    Object.entries(events).flatMap(([event, run]) =>
      (['stop-loss', 'take-profit'] as const).map((exit) => [market, exit, event, given, run] as const),
    ),
  ),
)('%s: the %s of an order that was %s closes what it has opened', (_market, exit, _event, given, run) => {
  const trader = createTrader(given);
  const { pair, place, size, move, priceAt, attach, whole } = trader;
  const order = place({ price: priceAt(-0.02) });
  attach({ orderId: order.id }, -0.1);
  attach({ orderId: order.id }, 0.1);
  run(trader, order);
  const opened = size();
  expect(opened).toBe(order.opened);
  expect(opened).toBeGreaterThan(0n);
  // What the user buys besides stays.
  const own = roundDown(whole / 4n, pair.amountDecimals);
  place({ quantity: own });
  move(exit === 'stop-loss' ? -0.1 : 0.2, 2000);
  expect(size()).toBe(own + (order.status === 'open' ? order.opened : 0n));
});

test.each<[string, (trader: Trader) => { orderId?: string; triggerId?: string }]>([
  ['a market order', ({ place }) => ({ orderId: place().id })],
  [
    'an order by value',
    ({ place }) => ({ orderId: place({ type: 'MARKET', quantity: 0n, spending: money('1234.56') }).id }),
  ],
  ['an order in slices', ({ place }) => ({ orderId: place({ isSliced: true, quantity: money(4) }).id })],
  [
    'a post-only order',
    ({ place, priceAt }) => ({ orderId: place({ type: 'POST', price: priceAt(-0.02) }).id }),
  ],
  [
    'a trigger order',
    ({ pair, priceAt, whole }) => ({
      triggerId: exchange.futures.triggers.create({
        userId: '1',
        pair,
        side: 'BUY',
        type: 'MARKET_QTY',
        positionSide: 'BOTH',
        priceKind: 'last',
        comparison: 'LESS_EQUAL',
        price: priceAt(-0.02),
        limit: 0n,
        quantity: whole,
        spending: 0n,
      }).id,
    }),
  ],
])('the stop-loss of %s leaves the position that was open before', (_name, open) => {
  const trader = createTrader(terms.long!);
  const { place, size, move, attach } = trader;
  const own = money('0.12345');
  place({ quantity: own });
  attach(open(trader), -0.1);
  move(-0.03, 60_000);
  expect(size()).toBeGreaterThan(own);
  move(-0.1);
  expect(size()).toBe(own);
});

test.each([
  ['is still open', false],
  ['was closed before', true],
])('an order opens less while an opposite position %s', (_name, isClosedBefore) => {
  const trader = createTrader(terms.long!);
  const { place, size, move, priceAt, attach, whole } = trader;
  const opposite = money('0.1');
  place({ side: 'SELL', quantity: opposite });
  const order = place({ price: priceAt(-0.02) });
  const stop = attach({ orderId: order.id }, -0.1);
  if (isClosedBefore) place({ quantity: opposite });
  move(-0.03);
  expect([size(), stop.quantity]).toEqual(Array(2).fill(isClosedBefore ? whole : whole - opposite));
  move(-0.1);
  expect(size()).toBe(0n);
});

test('exits of a part keep their quantity, and those of one order never close more than it has opened', () => {
  const { place, size, move, priceAt, attach, whole } = createTrader(terms.long!);
  const own = money('0.5');
  place({ quantity: own });
  const order = place({ price: priceAt(-0.02) });
  const profit = attach({ orderId: order.id }, 0.05, money('0.3'));
  const stop = attach({ orderId: order.id }, -0.1);
  move(-0.03);
  expect([profit, stop].map(({ quantity }) => formatMoney(quantity))).toEqual(['0.3', '0.40001']);
  move(0.1);
  expect(size()).toBe(own + whole - money('0.3'));
  expect(stop.quantity).toBe(whole - money('0.3'));
  move(-0.2);
  expect(size()).toBe(own);
  // Less than the smallest quantity would protect nothing.
  const { id } = place();
  expect(() => attach({ orderId: id }, -0.1, 1n)).toThrow('lowAmount');
});

test.each(Object.entries(terms))(
  '%s: a take-profit that waits for its limit price closes nothing else after the stop-loss',
  (_name, given) => {
    const { pair, place, size, move, priceAt, attach, whole } = createTrader(given);
    const own = roundDown(whole / 4n, pair.amountDecimals);
    place({ quantity: own });
    const order = place();
    attach({ orderId: order.id }, 0.04, 0n, priceAt(0.06));
    attach({ orderId: order.id }, -0.05);
    move(0.05);
    expect(size()).toBe(own + whole);
    move(-0.12);
    expect(size()).toBe(own);
    move(0.2);
    expect(size()).toBe(own);
  },
);

test('stop-losses close no more than is left of their orders after a manual reduction', () => {
  const { place, size, move, attach, whole, positionSide } = createTrader(terms.long!);
  const own = money('0.2');
  const stops = [place(), place()].map(({ id }) => attach({ orderId: id }, -0.1));
  // Without a stop-loss, so it is closed first.
  place({ quantity: own });
  place({ side: 'SELL', quantity: own + money('0.3'), isReduceOnly: true, positionSide });
  expect(stops.map(({ quantity }) => quantity)).toEqual([whole - money('0.3'), whole]);
  place({ quantity: own });
  move(-0.11);
  expect(size()).toBe(own);
});
