import { expect, test } from 'vitest';
import { absolute, formatMoney, type Money, money, roundDown } from '../money';
import { openFutures, user } from './forTests';
import type { FuturesOrder, FuturesRequest } from './order';

// What the stop-loss and take-profit of an order close: what the order has opened, to the last digit.

/** Where and how an order opens a position. */
interface Opening {
  symbol: string;
  side: 'BUY' | 'SELL';
  isHedge?: boolean;
  /** Large enough to be filled in two parts, five seconds apart. */
  quantity: string;
}

const openings: Record<string, Opening> = {
  long: { symbol: 'BTC.PERP/USDT', side: 'BUY', quantity: '0.40001' },
  short: { symbol: 'BTC.PERP/USDT', side: 'SELL', quantity: '0.40001' },
  'long beside a short': { symbol: 'BTC.PERP/USDT', side: 'BUY', quantity: '0.40001', isHedge: true },
  'short beside a long': { symbol: 'BTC.PERP/USDT', side: 'SELL', quantity: '0.40001', isHedge: true },
  // Selling dollars means buying the coin.
  'coin-margined': { symbol: 'USDT.PERP/BTC', side: 'SELL', quantity: '40001' },
};

interface Exit {
  /** Distance of the trigger price from the latest price, as a fraction: negative for a stop-loss, positive for a take-profit. */
  at: number;
  /** By default, the exit closes all that its order has opened. */
  closedQuantity?: Money;
  /** By default, the exit closes at the market price. */
  limit?: Money;
}

/** A user who trades one pair in one direction. Changes of the price are fractions, positive in favour of the position. */
const createTrader = ({ symbol, side, isHedge = false, quantity }: Opening) => {
  const { world, exchange, jump, pairOf, fund } = openFutures();
  fund(100_000);
  fund(2, 'BTC');
  if (isHedge) exchange.futures.settings.setMode(user, 'OPENCLOSE');
  const pair = pairOf(symbol);
  const isBuy = side === 'BUY';
  const closingSide = isBuy ? 'SELL' : 'BUY';
  const positionSide: FuturesOrder['positionSide'] = isBuy ? 'LONG' : 'SHORT';
  const factorOf = (change: number) => 1 + (isBuy ? change : -change);
  /** The latest price after a change. */
  const priceAt = (change: number) =>
    money((world.market.price(pair, world.clock.now()) * factorOf(change)).toFixed(pair.decimals));
  const orderQuantity = money(quantity);
  const place = (details: Partial<FuturesRequest> = {}) =>
    exchange.futures.place({
      userId: user,
      pair,
      side,
      type: details.price ? 'LIMIT' : 'MARKET_QTY',
      positionSide: isHedge ? positionSide : 'BOTH',
      price: 0n,
      quantity: orderQuantity,
      ...details,
    });
  /** Size of the open position. */
  const size = () =>
    absolute(exchange.positions.of(user).find((position) => position.side === positionSide)?.size ?? 0n);
  return {
    exchange,
    jump,
    pair,
    positionSide,
    orderQuantity,
    priceAt,
    place,
    size,
    /** Changes the price, and waits until all parts of the reached orders are filled. */
    move: (change: number, wait = 12_000) => {
      // The price of a coin-margined pair is 1 ÷ that of the coin.
      const coinFactor = symbol.startsWith('USDT') ? 1 / factorOf(change) : factorOf(change);
      world.market.stepCoin('BTC', coinFactor, world.clock.now());
      jump(wait);
    },
    attachExit: (
      owner: { orderId: string } | { triggerId: string },
      { at, closedQuantity = 0n, limit = 0n }: Exit,
    ) =>
      exchange.futures.triggers.create({
        userId: user,
        pair,
        side: closingSide,
        type: limit ? 'LIMIT' : closedQuantity ? 'MARKET_QTY' : 'CLOSE',
        positionSide,
        priceKind: 'last',
        comparison: at > 0 === isBuy ? 'GREATER_EQUAL' : 'LESS_EQUAL',
        price: priceAt(at),
        limit,
        quantity: closedQuantity,
        spending: 0n,
        ...owner,
      }),
    closeAll: () => place({ side: closingSide, quantity: size(), isReduceOnly: true, positionSide }),
  };
};
type Trader = ReturnType<typeof createTrader>;

/** What happens between placing a limit order, 2% away from the price, and reaching its exits. */
const fills: Record<string, (trader: Trader, order: FuturesOrder) => void> = {
  filled: ({ move }) => move(-0.03),
  'half filled': ({ move }) => move(-0.03, 2000),
  'half filled and cancelled': ({ move, exchange }, order) => {
    move(-0.03, 2000);
    exchange.futures.cancel(order);
  },
  // The second half opens a new position.
  'half filled, closed manually, and filled': ({ move, closeAll, jump }) => {
    move(-0.03, 2000);
    closeAll();
    jump(12_000);
  },
};

test.each(
  Object.keys(openings).flatMap((opening) =>
    Object.keys(fills).flatMap((fill) =>
      (['stop-loss', 'take-profit'] as const).map((exit) => [opening, exit, fill] as const),
    ),
  ),
)('%s: the %s of an order that was %s closes what it has opened', (opening, exit, fill) => {
  const trader = createTrader(openings[opening]!);
  const { pair, place, size, move, priceAt, attachExit, orderQuantity } = trader;
  const order = place({ price: priceAt(-0.02) });
  attachExit({ orderId: order.id }, { at: -0.1 });
  attachExit({ orderId: order.id }, { at: 0.1 });
  fills[fill]!(trader, order);
  const opened = size();
  expect(opened).toBe(order.opened);
  expect(opened).toBeGreaterThan(0n);
  const otherQuantity = roundDown(orderQuantity / 4n, pair.amountDecimals);
  place({ quantity: otherQuantity });
  // Reaches the exit before the second half of the order is filled.
  move(exit === 'stop-loss' ? -0.1 : 0.2, 2000);
  expect(size()).toBe(otherQuantity);
});

test.each<[string, (trader: Trader) => { orderId: string } | { triggerId: string }]>([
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
    ({ exchange, pair, priceAt, orderQuantity }) => ({
      triggerId: exchange.futures.triggers.create({
        userId: user,
        pair,
        side: 'BUY',
        type: 'MARKET_QTY',
        positionSide: 'BOTH',
        priceKind: 'last',
        comparison: 'LESS_EQUAL',
        price: priceAt(-0.02),
        limit: 0n,
        quantity: orderQuantity,
        spending: 0n,
      }).id,
    }),
  ],
])('the stop-loss of %s leaves the position that was open before', (_name, open) => {
  const trader = createTrader(openings.long!);
  const { place, size, move, attachExit } = trader;
  const otherQuantity = money('0.12345');
  place({ quantity: otherQuantity });
  attachExit(open(trader), { at: -0.1 });
  move(-0.03, 60_000);
  expect(size()).toBeGreaterThan(otherQuantity);
  move(-0.1);
  expect(size()).toBe(otherQuantity);
});

test.each([
  ['is still open', false],
  ['was closed before', true],
])('an order opens less while an opposite position %s', (_name, isClosedBefore) => {
  const trader = createTrader(openings.long!);
  const { place, size, move, priceAt, attachExit, orderQuantity } = trader;
  const opposite = money('0.1');
  place({ side: 'SELL', quantity: opposite });
  const order = place({ price: priceAt(-0.02) });
  const stop = attachExit({ orderId: order.id }, { at: -0.1 });
  if (isClosedBefore) place({ quantity: opposite });
  move(-0.03);
  expect([size(), stop.quantity]).toEqual(
    Array(2).fill(isClosedBefore ? orderQuantity : orderQuantity - opposite),
  );
  move(-0.1);
  expect(size()).toBe(0n);
});

test('exits of a part keep their quantity, and those of one order never close more than it has opened', () => {
  const { place, size, move, priceAt, attachExit, orderQuantity } = createTrader(openings.long!);
  const otherQuantity = money('0.5');
  place({ quantity: otherQuantity });
  const order = place({ price: priceAt(-0.02) });
  const profit = attachExit({ orderId: order.id }, { at: 0.05, closedQuantity: money('0.3') });
  const stop = attachExit({ orderId: order.id }, { at: -0.1 });
  move(-0.03);
  expect([profit, stop].map(({ quantity }) => formatMoney(quantity))).toEqual(['0.3', '0.40001']);
  move(0.1);
  expect(size()).toBe(otherQuantity + orderQuantity - money('0.3'));
  expect(stop.quantity).toBe(orderQuantity - money('0.3'));
  move(-0.2);
  expect(size()).toBe(otherQuantity);
  // Less than the smallest quantity would protect nothing.
  const { id } = place();
  expect(() => attachExit({ orderId: id }, { at: -0.1, closedQuantity: 1n })).toThrow('lowAmount');
});

test.each(Object.entries(openings))(
  '%s: a take-profit that waits for its limit price closes nothing else after the stop-loss',
  (_name, given) => {
    const { pair, place, size, move, priceAt, attachExit, orderQuantity } = createTrader(given);
    const otherQuantity = roundDown(orderQuantity / 4n, pair.amountDecimals);
    place({ quantity: otherQuantity });
    const order = place();
    attachExit({ orderId: order.id }, { at: 0.04, limit: priceAt(0.06) });
    attachExit({ orderId: order.id }, { at: -0.05 });
    move(0.05);
    expect(size()).toBe(otherQuantity + orderQuantity);
    move(-0.12);
    expect(size()).toBe(otherQuantity);
    move(0.2);
    expect(size()).toBe(otherQuantity);
  },
);

test('stop-losses close no more than is left of their orders after a manual reduction', () => {
  const { place, size, move, attachExit, orderQuantity, positionSide } = createTrader(openings.long!);
  const otherQuantity = money('0.2');
  const stops = [place(), place()].map(({ id }) => attachExit({ orderId: id }, { at: -0.1 }));
  // Without a stop-loss, so it is closed first.
  place({ quantity: otherQuantity });
  place({ side: 'SELL', quantity: otherQuantity + money('0.3'), isReduceOnly: true, positionSide });
  expect(stops.map(({ quantity }) => quantity)).toEqual([orderQuantity - money('0.3'), orderQuantity]);
  place({ quantity: otherQuantity });
  move(-0.11);
  expect(size()).toBe(otherQuantity);
});
