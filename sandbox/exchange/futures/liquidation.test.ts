import { expect, test } from 'vitest';
import { formatMoney, money } from '../money';
import { openFutures, start } from './forTests';

test.each([false, true])(
  'liquidates a position (isolated: %s) at the liquidation price from its record',
  (isIsolated) => {
    const { exchange, step, btc, priceAt, fund, balance, openPositions, order } = openFutures();
    fund(3000);
    exchange.futures.settings.setIsolated('1', btc, isIsolated);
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
  const { exchange, step, btc, priceAt, fund, balance, openPositions, order } = openFutures();
  fund(30_000);
  exchange.futures.settings.setLeverage('1', btc, 10);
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

test('liquidates cross positions together, without a negative balance', () => {
  const { world, step, pairOf, fund, balance, openPositions, order } = openFutures();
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

// The larger position determines whether a fall (-1) or a rise (1) of the price liquidates both.
test.each([
  ['0.4', '0.1', -1],
  ['0.1', '0.4', 1],
])('cross positions of %s long and %s short have the same liquidation price', (long, short, direction) => {
  const { exchange, step, priceAt, fund, order } = openFutures();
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
