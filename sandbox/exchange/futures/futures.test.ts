import { beforeEach, expect, test } from 'vitest';
import { friendId } from '../../account/accounts';
import { createClock } from '../../core/clock';
import type { World } from '../../core/service';
import { day } from '../../core/spans';
import { createMarket } from '../../market/market';
import { createExchange, type Exchange } from '../exchange';
import { houseAccount } from '../ledger';
import { formatMoney, type Money, money, multiply } from '../money';
import { readLevel } from './bookLevel';
import type { FuturesRequest } from './order';
import type { TriggerRequest } from './triggers';

const start = Date.UTC(2026, 5, 1);

let world: World;
let exchange: Exchange;
const resetExchange = () => {
  world = { clock: createClock(start), market: createMarket(1) };
  // `true` stops the clock, so that only `jump` moves it.
  world.clock.set(start, true);
  // Without the demo account's history, which also includes its friend's.
  exchange = createExchange(world, false);
};
beforeEach(resetExchange);
const jump = (time: number) => {
  world.clock.shift(time);
  exchange.catchUp();
  expect(exchange.ledger.check()).toEqual([]);
};
/** Deposits money into the futures account. */
const fund = (amount: string | number, coin = 'USDT') => {
  exchange.ledger.move(houseAccount, '1/trader', coin, money(amount), 'deposit');
  exchange.positions.pushAccount('1');
};
const balance = (coin = 'USDT') => exchange.ledger.balance('1/trader', coin);

const pairOf = (symbol: string) => world.market.find(symbol)!;
const btc = () => pairOf('BTC.PERP/USDT');
/** Multiplies the price of a coin, and waits until the change has taken effect. */
const step = (coin: string, factor: number) => {
  world.market.stepCoin(coin, factor, world.clock.now());
  jump(2000);
};
/** The latest price times a factor. */
const priceAt = (factor: number, pair = btc()) =>
  money((world.market.price(pair, world.clock.now()) * factor).toFixed(pair.decimals));

/** In one-way mode, an order with a `positionSide` can only reduce that position: SELL for LONG, BUY for SHORT. */
const order = (side: 'BUY' | 'SELL', quantity: string, details: Partial<FuturesRequest> = {}) =>
  exchange.futures.place({
    userId: '1',
    pair: btc(),
    side,
    type: details.price ? 'LIMIT' : 'MARKET_QTY',
    positionSide: 'BOTH',
    price: 0n,
    quantity: money(quantity),
    ...details,
  });
/** By default, closes the whole long position when the price falls to `price`. */
const createTrigger = (details: Partial<TriggerRequest>) =>
  exchange.futures.triggers.create({
    userId: '1',
    pair: btc(),
    side: 'SELL',
    type: 'CLOSE',
    positionSide: 'LONG',
    priceKind: 'last',
    comparison: 'LESS_EQUAL',
    price: 0n,
    limit: 0n,
    quantity: 0n,
    spending: 0n,
    ...details,
  });
const openPositions = () => exchange.positions.accountOf('1').positions;

test('the demo account’s friend has open and closed positions', () => {
  const { positions, futures } = createExchange(world);
  expect(positions.accountOf(friendId).positions).toMatchObject([
    { symbol: 'SOL.PERP/USDT', position_side: 'SHORT' },
    { symbol: 'BTC.PERP/USDT', position_side: 'LONG' },
  ]);
  expect(positions.endedOf(friendId).map(({ ended }) => ended?.flag)).toEqual(['CLOSED', 'CLOSED']);
  expect(futures.of(friendId).filter(({ status }) => status === 'open')).toHaveLength(1);
});

test('a position follows the price, pays funding and returns its margin when it is closed', () => {
  fund(10_000);
  order('BUY', '0.2');
  jump(day);
  const [position] = exchange.positions.of('1');
  const profit = multiply(exchange.positions.markOf(btc()) - position!.entry, money('0.2'));
  expect(openPositions()).toMatchObject([
    { position_side: 'LONG', qty: '0.2', unrealized_pnl: formatMoney(profit) },
  ]);
  const fundingPayments = exchange.ledger.journal.filter(
    ({ why, of }) => why === 'funding' && of === position?.id,
  );
  // One every eight hours.
  expect(fundingPayments).toHaveLength(3);
  // Selling more than the position reverses it.
  order('SELL', '0.3');
  expect(openPositions()).toMatchObject([{ position_side: 'SHORT', qty: '-0.1' }]);
  order('BUY', '0.1');
  expect(openPositions()).toEqual([]);
  expect(exchange.ledger.check()).toEqual([]);
});

test.each([false, true])(
  'liquidates a position (isolated: %s) at the liquidation price from its record',
  (isIsolated) => {
    fund(3000);
    exchange.futures.settings.setIsolated('1', btc(), isIsolated);
    order('BUY', '0.2');
    const balanceBefore = isIsolated ? balance() : 0n;
    const [{ maint_price } = { maint_price: '' }] = openPositions();
    // Just above the liquidation price, and then below it.
    step('BTC', (Number(maint_price) / Number(formatMoney(priceAt(1)))) * 1.001);
    expect(openPositions()).toHaveLength(1);
    step('BTC', 0.997);
    expect(openPositions()).toEqual([]);
    // TAKEOVER means liquidation.
    expect(exchange.positions.endedOf('1')).toMatchObject([{ ended: { flag: 'TAKEOVER' } }]);
    // A cross position loses the whole balance, an isolated one only its own margin.
    expect(balance()).toBe(balanceBefore);
  },
);

test('liquidates half of a large position first', () => {
  fund(30_000);
  exchange.futures.settings.setLeverage('1', btc(), 10);
  // Worth more than 100,000 USDT, the limit of the lowest risk tier.
  order('BUY', '3');
  const [{ maint_price } = { maint_price: '' }] = openPositions();
  step('BTC', (Number(maint_price) / Number(formatMoney(priceAt(1)))) * 0.999);
  expect(openPositions()).toMatchObject([{ qty: '1.5', qty_liquidated: '-1.5' }]);
  expect(balance()).toBeGreaterThan(0n);
  step('BTC', 0.8);
  expect(openPositions()).toEqual([]);
  const [liquidatedPosition] = exchange.positions.endedOf('1');
  expect(liquidatedPosition).toMatchObject({ ended: { flag: 'TAKEOVER' }, liquidated: { size: money(3) } });
});

test.each([
  ['by its user', 1.05, 'CLOSED'],
  ['by the exchange, once all its money is lost', 0.5, 'TAKEOVER'],
])(
  'a position that is closed %s has all closed parts and the paid profit in its record',
  (_, factor, flag) => {
    fund(3000);
    exchange.futures.settings.setIsolated('1', btc(), true);
    order('BUY', '0.1');
    order('SELL', '0.06', { positionSide: 'LONG' });
    step('BTC', factor);
    if (flag === 'CLOSED') order('SELL', '0.04', { positionSide: 'LONG' });
    const [position] = exchange.positions.endedOf('1');
    expect(position).toMatchObject({ ended: { flag }, closed: { size: money('0.1') } });
    // `all` includes fees and funding. Payments to the user are positive.
    const paid = { profit: 0n, all: 0n };
    for (const { from, to, amount, why } of exchange.ledger.journal.filter(({ of }) => of === position?.id)) {
      const signedAmount = from === houseAccount ? amount : to === houseAccount ? -amount : 0n;
      paid.all += signedAmount;
      if (why === 'profit') paid.profit += signedAmount;
    }
    expect(position).toMatchObject({ realised: paid.profit, settled: paid.all });
    expect(balance()).toBe(money(3000) + paid.all);
  },
);

test('closing only the losing position leaves a negative balance, which the other one covers', () => {
  fund(1000);
  const eth = { pair: pairOf('ETH.PERP/USDT') };
  order('BUY', '0.05');
  order('SELL', '1', eth);
  const [long, short] = exchange.positions.of('1');
  world.market.stepCoin('ETH', 0.4, world.clock.now());
  step('BTC', 0.6);
  const totalValue = (): Money =>
    exchange.positions
      .of('1')
      .reduce((sum, position) => sum + exchange.positions.openGainOf(position), balance());
  const valueBefore = totalValue();
  order('SELL', '0.05');
  expect(long?.ended?.flag).toBe('CLOSED');
  expect(balance()).toBeLessThan(0n);
  // The app receives 0 instead of the negative balance.
  expect(exchange.positions.accountOf('1').balances).toMatchObject([{ free: '0', available: '0' }]);
  expect(exchange.ledger.check()).toEqual([]);
  // Only the fee and the difference between order book and mark price are lost.
  expect(Number(formatMoney(valueBefore - totalValue()))).toBeLessThan(5);
  // Half of the profit doesn't cover the loss yet.
  order('BUY', '0.5', eth);
  order('BUY', '0.5', eth);
  expect(short?.ended?.flag).toBe('CLOSED');
  expect(Number(formatMoney(valueBefore - balance()))).toBeLessThan(10);
  expect(exchange.ledger.check()).toEqual([]);
});

test('liquidates cross positions together, without a negative balance', () => {
  fund(3000);
  for (const [coin, side] of [
    ['BTC', 'BUY'],
    ['ETH', 'SELL'],
  ] as const) {
    const pair = pairOf(`${coin}.PERP/USDT`);
    order(side, (10_000 / world.market.price(pair, start)).toFixed(3), { pair });
  }
  // A loss of 6000 and a profit of 2500.
  world.market.stepCoin('BTC', 0.4, world.clock.now());
  step('ETH', 0.75);
  expect(openPositions()).toEqual([]);
  expect(balance()).toBe(0n);
});

test('the margin of an open order is not available for other orders', () => {
  fund(1000);
  const price = priceAt(0.9);
  const quantity = (9000 / Number(formatMoney(price))).toFixed(4);
  const first = order('BUY', quantity, { price });
  // The order needs a margin of 900 at the default leverage of 10, and a fee of 4.5.
  expect(Number(formatMoney(exchange.positions.availableOf('1', 'USDT')))).toBeCloseTo(95.5, 0);
  expect(() => order('BUY', quantity, { price })).toThrow('insufficient balance');
  exchange.futures.cancel(first);
  expect(exchange.positions.availableOf('1', 'USDT')).toBe(money(1000));
});

test('in hedge mode, long and short positions are opened and closed separately', () => {
  fund(10_000);
  // OPENCLOSE is the hedge mode, BUYSELL the mode with one position per pair.
  exchange.futures.settings.setMode('1', 'OPENCLOSE');
  expect(() => order('BUY', '0.1')).toThrow('side of the position');
  order('BUY', '0.1', { positionSide: 'LONG' });
  order('SELL', '0.2', { positionSide: 'SHORT' });
  expect(openPositions()).toMatchObject([{ qty: '0.1' }, { qty: '-0.2' }]);
  // Closes at most the size of the position.
  expect(order('BUY', '0.5', { positionSide: 'SHORT' })).toMatchObject({ filled: money('0.2') });
  expect(() => order('BUY', '0.5', { positionSide: 'SHORT' })).toThrow('nothing to reduce');
  expect(() => exchange.futures.settings.setMode('1', 'BUYSELL')).toThrow('open');
  expect(openPositions()).toMatchObject([{ position_side: 'LONG' }]);
});

// The larger position determines whether a fall (-1) or a rise (1) of the price liquidates both.
test.each([
  ['0.4', '0.1', -1],
  ['0.1', '0.4', 1],
])('cross positions of %s long and %s short have the same liquidation price', (long, short, direction) => {
  fund(8000);
  exchange.futures.settings.setMode('1', 'OPENCLOSE');
  order('BUY', long, { positionSide: 'LONG' });
  order('SELL', short, { positionSide: 'SHORT' });
  const [longPosition, shortPosition] = exchange.positions.accountOf('1').positions;
  expect(longPosition?.maint_price).toBe(shortPosition?.maint_price);
  expect(longPosition?.margin_rate).toBe(shortPosition?.margin_rate);
  const relativeLiquidationPrice = Number(longPosition?.maint_price) / Number(formatMoney(priceAt(1)));
  expect(Math.sign(relativeLiquidationPrice - 1)).toBe(direction);
  // Stops just before the liquidation price, and then passes it.
  step('BTC', relativeLiquidationPrice * (1 - direction * 0.004));
  expect(exchange.positions.of('1')).toHaveLength(2);
  step('BTC', 1 + direction * 0.008);
  expect(exchange.positions.of('1')).toEqual([]);
});

test('margin can be added to an isolated position, and closing half of it returns half of the margin', () => {
  fund(10_000);
  const { settings } = exchange.futures;
  settings.setIsolated('1', btc(), true);
  order('BUY', '0.1');
  const [{ position_id, maint_price } = { position_id: '', maint_price: '' }] = openPositions();
  const balanceBefore = balance();
  settings.addMargin('1', position_id, money(500));
  expect(balance()).toBe(balanceBefore - money(500));
  // 500 for 0.1 BTC cover a further fall by about 5000.
  expect(Number(openPositions()[0]?.maint_price)).toBeLessThan(Number(maint_price) - 4900);
  expect(() => settings.addMargin('1', position_id, money(-600))).toThrow('insufficient');
  order('SELL', '0.05');
  const returned = Number(formatMoney(balance() - balanceBefore)) + 500;
  // Half of the added margin and of the initial margin, which is 1% of the price for 0.1 BTC at a leverage of 10.
  expect(returned).toBeCloseTo((500 + Number(formatMoney(priceAt(0.01)))) / 2, -1);
  order('SELL', '0.05');
  // Only the futures account has a balance, as the position's own margin account is empty.
  expect(exchange.ledger.holdingsOf('1')).toHaveLength(1);
});

test('the profit of a coin-margined position is in its coin', () => {
  fund('0.1', 'BTC');
  const pair = pairOf('USDT.PERP/BTC');
  // Selling dollars means buying the coin.
  order('SELL', '5000', { pair });
  step('BTC', 1.1);
  const [{ unrealized_pnl } = { unrealized_pnl: '' }] = openPositions();
  const coins = 5000 * (1 / world.market.price(btc(), start) - 1 / Number(formatMoney(priceAt(1))));
  expect(Number(unrealized_pnl)).toBeCloseTo(coins, 3);
  order('BUY', '5000', { pair });
  expect(balance('BTC')).toBeGreaterThan(money('0.1'));
});

test('splits a large market order into slices', () => {
  fund(100_000);
  // Each slice is worth at most 100,000 USDT.
  const twap = order('BUY', '4', { isSliced: true });
  expect(twap.status).toBe('open');
  expect(twap.filled).toBeGreaterThan(0n);
  jump(30_000);
  expect(twap).toMatchObject({ status: 'closed', filled: money(4) });
});

test('fills a large limit order in two parts', () => {
  fund(10_000);
  // Limit orders above 20,000 USDT are filled in two parts.
  const large = order('BUY', '0.5', { price: priceAt(0.98) });
  step('BTC', 0.97);
  expect(large).toMatchObject({ status: 'open', filled: money('0.25') });
  jump(5000);
  expect(large).toMatchObject({ status: 'closed', filled: money('0.5') });
});

test('an order that follows the book stops at its limit and fills when the price returns', () => {
  fund(10_000);
  // Follows the ninth-best bid, up to 3% above the current price. `true` in `readLevel` means a buy order.
  const book = { tag: 'bbo_chase_order_book_with_level', bbo_param: '9', bbo_same_side: true };
  const priceLimit = priceAt(1.03);
  const level = readLevel({ ...book, up_price: formatMoney(priceLimit) }, btc(), true);
  const followingOrder = order('BUY', '0.1', { price: priceAt(0.99), level });
  step('BTC', 1.02);
  jump(2000);
  expect(Number(formatMoney(followingOrder.price)) / Number(formatMoney(priceAt(1)))).toBeCloseTo(1, 2);
  step('BTC', 1.05);
  jump(2000);
  expect(followingOrder).toMatchObject({ price: priceLimit, status: 'open' });
  step('BTC', 0.95);
  expect(followingOrder).toMatchObject({
    status: 'closed',
    cost: multiply(priceLimit, money('0.1')),
  });
});

test('a reduce-only order shrinks with its position and is canceled with it', () => {
  fund(10_000);
  order('BUY', '0.2');
  const distantOrder = { price: priceAt(1.2), positionSide: 'LONG' } as const;
  const [fullOrder, halfOrder] = [order('SELL', '0.2', distantOrder), order('SELL', '0.1', distantOrder)];
  order('SELL', '0.05');
  expect([fullOrder.quantity, halfOrder.quantity]).toEqual([money('0.15'), money('0.1')]);
  order('SELL', '0.15');
  expect([fullOrder.status, halfOrder.status]).toEqual(['canceled', 'canceled']);
});

test('a stop waits for its order, triggers at its price and is canceled with its position', () => {
  fund(10_000);
  const price = priceAt(0.97);
  const openingOrder = order('BUY', '0.1', { price });
  const stop = createTrigger({ orderId: openingOrder.id, price: priceAt(0.9) });
  const profit = createTrigger({
    orderId: openingOrder.id,
    price: priceAt(0.99),
    comparison: 'GREATER_EQUAL',
  });
  // An order that buys when the price has fallen, and a stop that waits for it.
  const condition = createTrigger({
    side: 'BUY',
    type: 'MARKET_QTY',
    positionSide: 'BOTH',
    price: priceAt(0.95),
    quantity: money('0.1'),
  });
  const attached = createTrigger({
    triggerId: condition.id,
    price: priceAt(0.93),
    quantity: money('0.05'),
    type: 'MARKET_QTY',
  });
  // The price is already above that of `profit`, but its order has not been filled yet.
  expect([stop.state, profit.state, attached.state]).toEqual(['SUBMITTED', 'SUBMITTED', 'SUBMITTED']);
  step('BTC', 0.96);
  expect(openingOrder.status).toBe('closed');
  expect(stop).toMatchObject({ status: 'open', orderId: undefined, positionId: openingOrder.positionId });
  step('BTC', 0.985);
  expect(openPositions()).toMatchObject([{ qty: '0.2' }]);
  expect(attached).toMatchObject({
    status: 'open',
    triggerId: undefined,
    positionId: openingOrder.positionId,
  });
  step('BTC', 0.975);
  expect(attached.state).toBe('TRIGGERED');
  expect(openPositions()).toMatchObject([{ qty: '0.15' }]);
  // Closes what its order has opened, so that the stop has nothing left to protect.
  step('BTC', 1.2);
  expect(openPositions()).toMatchObject([{ qty: '0.05' }]);
  expect([profit.state, stop.state]).toEqual(['TRIGGERED', 'CANCELED']);
});

test('a trailing stop follows the price after its activation', () => {
  fund(10_000);
  order('BUY', '0.1');
  const [{ position_id: positionId } = { position_id: '' }] = openPositions();
  const stop = createTrigger({
    positionId,
    comparison: 'TRAILING_UP_BACK',
    callback: { type: 'CALLBACK_RATE', value: money('0.05') },
    activation: priceAt(1.05),
  });
  // Not activated yet. SUBMITTED means that it follows the price.
  expect(stop.state).toBe('WAITING');
  step('BTC', 1.1);
  expect(stop.state).toBe('SUBMITTED');
  step('BTC', 1.1);
  // The price falls by 3%, and then by 6% in total. The stop triggers at 5%.
  step('BTC', 0.97);
  expect(stop.status).toBe('open');
  step('BTC', 0.97);
  expect(stop.state).toBe('TRIGGERED');
  expect(openPositions()).toEqual([]);
});

test('has the same final balance whether time runs in small steps or in one jump', () => {
  const runForTenDays = (steps: number) => {
    resetExchange();
    fund(5000);
    order('BUY', '0.3');
    const [{ position_id: positionId } = { position_id: '' }] = openPositions();
    createTrigger({
      positionId,
      comparison: 'TRAILING_UP_BACK',
      callback: { type: 'CALLBACK_RANGE', value: money(900) },
    });
    const eth = pairOf('ETH.PERP/USDT');
    order('SELL', '2', { pair: eth, price: priceAt(1.01, eth) });
    order('BUY', '0.1', { price: priceAt(0.99) });
    createTrigger({
      side: 'BUY',
      type: 'MARKET_QTY',
      positionSide: 'BOTH',
      price: priceAt(0.985),
      quantity: money('0.2'),
    });
    for (let i = 0; i < steps; i += 1) jump((10 * day) / steps);
    return { ...exchange.positions.accountOf('1'), orders: exchange.futures.of('1').length };
  };
  // Steps of 20 minutes.
  expect(runForTenDays(10 * 24 * 3)).toEqual(runForTenDays(1));
});
