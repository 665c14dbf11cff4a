/*
 * Runs whole grids on the simulated exchange and compares their records and the user's balances
 * with values worked out by hand. Each test opens a bot from a shared request, moves the price or
 * sends actions, and then reads the result. `at` gives a price relative to the starting price,
 * while `step` multiplies the current one, so steps in a row compound.
 */
import { expect, test } from 'vitest';
import { minute } from '../../../core/spans';
import { checkBooks } from '../forTests';
import { at, gridRequests, openBot, price } from './gridsForTests';

test('the position of a short grid does not exceed its investment, however low the range is', () => {
  // Without the extra margin, the investment alone sets the limit for the position.
  const { extra_margin_amount: _margin, ...request } = gridRequests.falling;
  const { position, position_open_price } = openBot({ ...request, bottom: at(0.4) }).read();
  const positionValue = Math.abs(Number(position) * Number(position_open_price));
  // At most 3000 at a leverage of 3.
  expect(positionValue).toBeGreaterThan(8500);
  expect(positionValue).toBeLessThanOrEqual(9000);
});

test('a fully hedged grid sells futures for the value of its coins, wherever the price is in its range', () => {
  const { read } = openBot({
    ...gridRequests['coin-margined'],
    top: (1 / 0.99 / price).toFixed(8),
    bottom: (1 / 1.4 / price).toFixed(8),
    trend: 'long',
    leverage: '1',
    cate_type: 'FULLY_HEDGING',
  });
  const { position, position_open_price } = read();
  const value = Number(position) * Number(position_open_price);
  expect(value).toBeLessThanOrEqual(0.1);
  expect(value).toBeGreaterThan(0.099);
});

test.each([
  ['falling', 0.85],
  ['rising', 1.15],
] as const)('the range of a moving grid for a %s price follows it', (direction, factor) => {
  const { step, jump, read } = openBot({ ...gridRequests[direction], moving_trailing_up_param: '0.01' });
  step(factor);
  // The orders on the way are filled one after the other.
  jump(minute);
  const [top, bottom] = [Number(read().top), Number(read().bottom)];
  // The range moves as a whole, so the ratio of its limits stays the same.
  expect(top / bottom).toBeCloseTo(1.1 / 0.9, 3);
  const limit = direction === 'falling' ? bottom : top;
  // The limit stays about 1% ahead of the price: at 0.85 of the starting price, `bottom` is near
  // 0.85 × 0.99 = 0.8415 of it.
  expect(limit / price / factor).toBeCloseTo(direction === 'falling' ? 0.99 : 1.01, 2);
});

test.each([
  ['rising', 'down'],
  ['falling', 'up'],
  ['neutral', 'down'],
  ['neutral', 'up'],
] as const)('liquidates a %s grid at the price of its record, with the price going %s', (kind, direction) => {
  const { read, step, holding, exchange } = openBot({ ...gridRequests[kind], leverage: '10' });
  // Read once, before the price moves, so the test also shows that this first estimate holds after
  // the orders on the way.
  const liquidationPrice = Number(read()[`estimate_liquidation_price_${direction}`]);
  const sign = direction === 'up' ? 1 : -1;
  expect(Math.sign(liquidationPrice - price)).toBe(sign);
  // Almost to the liquidation price, in small steps, as grid orders change the position on the way.
  for (let now = price; (liquidationPrice * (1 - sign * 0.006) - now) * sign > 0; now *= 1 + sign * 0.004)
    step(1 + sign * 0.004);
  // The loop ends between 0.6% and 0.2% before the liquidation price. Going down, the last step
  // reaches at least 1.006 × 0.996 = 1.002 times that price.
  expect(holding.status).toBe('open');
  // Four steps are enough to pass it: going down, 1.006 × 0.996⁴ is about 0.99 times the
  // liquidation price.
  for (let i = 0; i < 4; i += 1) step(1 + sign * 0.004);
  expect(holding).toMatchObject({ status: 'canceled', reason: 'force_liquidation' });
  checkBooks(exchange);
});

test('the take-profit of a neutral grid counts pairs of a purchase and a sale', () => {
  const request = { ...gridRequests.neutral, profit_stop: '2', profit_stop_type: 'price' };
  const { holding, read, step } = openBot(request);
  // Four purchases.
  step(0.97);
  expect(holding.status).toBe('open');
  // Purchases alone don't complete a pair.
  expect(read().trx_history).toBe(0);
  // Brings the price back to 0.97 × 1.03 = 0.999 of the start, which sells enough for the two
  // pairs of `profit_stop`.
  step(1.03);
  expect(holding).toMatchObject({ status: 'canceled', reason: 'profit_stop' });
  expect(read().trx_history).toBe(2);
});

test('a neutral grid waits for its limit price after its upper stop', () => {
  const { act, step, holding, read } = openBot(gridRequests.neutral);
  const stop = { type: 'stop-loss', stop_type: 'price_limit' };
  // `value`: the lower stop. `limit_high_price`: after the upper stop, the position is closed at this price.
  const prices = { value: at(0.7), stop_high_price: at(1.05), limit_high_price: at(1.02) };
  // An invalid entry rejects the whole list, so the stop in front of it isn't set either.
  expect(() => act('trigger_price', { list: [{ ...stop, ...prices }, { type: 'stop-it' }] })).toThrow(
    'stop-it',
  );
  expect(read().loss_stop).toBeUndefined();
  act('trigger_price', { list: [{ ...stop, ...prices }] });
  step(1.06);
  // At 1.06 the upper stop of 1.05 is reached, but the price is still above the limit of 1.02, so
  // closing is pending.
  expect([holding.status, read().tpsl_close_pending]).toEqual(['open', true]);
  // 1.06 × 0.95 = 1.007 is below the limit of 1.02 and far above the lower stop of 0.7, so it is
  // the pending close that ends the grid.
  step(0.95);
  expect(holding).toMatchObject({ status: 'canceled', reason: 'loss_stop' });
});

test('a coin-margined grid returns USDT if the user chooses so', () => {
  const { exchange, act, cash, usdt, read } = openBot(gridRequests['coin-margined']);
  const [coinsBefore, usdtBefore] = [cash(), usdt()];
  act('cancel', { close_sell_model: 'TO_USDT' });
  // The payout must not touch the coin balance at all.
  expect(cash()).toBe(coinsBefore);
  // The record has the payout in BTC.
  expect((usdt() - usdtBefore) / price).toBeCloseTo(Number(read().unlock_quote_amount), 3);
  checkBooks(exchange);
});

test('margin of a coin-margined grid can be paid in USDT', () => {
  const { exchange, act, cash, usdt, read } = openBot(gridRequests['coin-margined']);
  const [coinsBefore, usdtBefore] = [cash(), usdt()];
  act('transfer', { type: 'margin', direction: 'in', coin: 'USDT', amount: '100' });
  expect(cash()).toBe(coinsBefore);
  // The user pays the full 100 USDT; the fee reduces what arrives as margin.
  expect(usdtBefore - usdt()).toBeCloseTo(100, 1);
  // 100 USDT minus the trading fee of 0.05%.
  expect(Number(read().extra_margin) * price).toBeCloseTo(99.95, 0);
  checkBooks(exchange);
});
