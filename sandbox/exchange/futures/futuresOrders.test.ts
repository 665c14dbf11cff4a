/*
 * Tests how manual orders wait, fill and end as time and price change. Each test opens its own
 * exchange, funds it and places orders at prices relative to the current one. `order` returns the
 * live order object, so later checks read the changes that `jump` and `step` have caused in it.
 */
import { expect, test } from 'vitest';
import { formatMoney, money, multiply } from '../money';
import { readLevel } from './bookLevel';
import { openFutures } from './forTests';

test('the margin of an open order is not available for other orders', () => {
  const { exchange, priceAt, fund, order } = openFutures();
  fund(1000);
  const price = priceAt(0.9);
  // Rounding to four decimals makes the order worth only about 9000, so the check below accepts a
  // difference of less than 0.5.
  const quantity = (9000 / Number(formatMoney(price))).toFixed(4);
  const first = order('BUY', quantity, { price });
  // The order needs a margin of 900 at the default leverage of 10, and a fee of 4.5.
  expect(Number(formatMoney(exchange.positions.availableOf('1', 'USDT')))).toBeCloseTo(95.5, 0);
  // A second order would need 904.5 again, but only about 95.5 is left. It is rejected before it
  // starts, so canceling the first one frees the full 1000.
  expect(() => order('BUY', quantity, { price })).toThrow('insufficient balance');
  exchange.futures.cancel(first);
  expect(exchange.positions.availableOf('1', 'USDT')).toBe(money(1000));
});

test('splits a large market order into slices', () => {
  const { jump, fund, order } = openFutures();
  fund(100_000);
  // Each slice is worth at most 100,000 USDT.
  const twap = order('BUY', '4', { isSliced: true });
  expect(twap.status).toBe('open');
  // The first slice is filled while the order is being placed; the others need time to pass.
  expect(twap.filled).toBeGreaterThan(0n);
  jump(30_000);
  expect(twap).toMatchObject({ status: 'closed', filled: money(4) });
});

test('fills a large limit order in two parts', () => {
  const { jump, step, priceAt, fund, order } = openFutures();
  fund(10_000);
  // Limit orders above 20,000 USDT are filled in two parts.
  const large = order('BUY', '0.5', { price: priceAt(0.98) });
  // `step` itself lets 2 seconds pass, enough for the first part but not for the second.
  step('BTC', 0.97);
  expect(large).toMatchObject({ status: 'open', filled: money('0.25') });
  jump(5000);
  expect(large).toMatchObject({ status: 'closed', filled: money('0.5') });
});

test('an order that follows the book stops at its limit and fills when the price returns', () => {
  const { jump, step, btc, priceAt, fund, order } = openFutures();
  fund(10_000);
  // Follows the ninth-best bid, up to 3% above the current price. `true` in `readLevel` means a buy order.
  const book = { tag: 'bbo_chase_order_book_with_level', bbo_param: '9', bbo_same_side: true };
  const priceLimit = priceAt(1.03);
  const level = readLevel({ ...book, up_price: formatMoney(priceLimit) }, btc, true);
  // The explicit price makes this a limit order, and takes precedence over the level's price at
  // creation.
  const followingOrder = order('BUY', '0.1', { price: priceAt(0.99), level });
  step('BTC', 1.02);
  jump(2000);
  expect(Number(formatMoney(followingOrder.price)) / Number(formatMoney(priceAt(1)))).toBeCloseTo(1, 2);
  // The price is now about 1.02 × 1.05 = 1.071 times that at the start, beyond the limit of 1.03.
  step('BTC', 1.05);
  jump(2000);
  expect(followingOrder).toMatchObject({ price: priceLimit, status: 'open' });
  // About 1.071 × 0.95 = 1.017, below the limit again, so the order fills at its own price.
  step('BTC', 0.95);
  expect(followingOrder).toMatchObject({
    status: 'closed',
    cost: multiply(priceLimit, money('0.1')),
  });
});

test('a reduce-only order shrinks with its position and is canceled with it', () => {
  const { priceAt, fund, order } = openFutures();
  fund(10_000);
  order('BUY', '0.2');
  const distantOrder = { price: priceAt(1.2), positionSide: 'LONG' } as const;
  const [fullOrder, halfOrder] = [order('SELL', '0.2', distantOrder), order('SELL', '0.1', distantOrder)];
  order('SELL', '0.05');
  // Each order is limited on its own: 0.2 is cut to the remaining 0.15, while 0.1 still fits,
  // although together they exceed the position.
  expect([fullOrder.quantity, halfOrder.quantity]).toEqual([money('0.15'), money('0.1')]);
  order('SELL', '0.15');
  expect([fullOrder.status, halfOrder.status]).toEqual(['canceled', 'canceled']);
});
