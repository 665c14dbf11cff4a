/*
 * Tests how exits and trailing stops become active, and how much of a position they close. Each
 * test opens its own exchange, buys at the starting price, creates triggers and then moves the
 * price, with factors relative to that start or, in `step`, to the price before. The trigger
 * objects from `createTrigger` are read again after each move, which works because the exchange
 * changes them in place.
 */
import { expect, test } from 'vitest';
import { money } from '../money';
import { openFutures, user } from './forTests';

test('the exits of an order wait until it is filled, and close only what it has opened', () => {
  const { moveTo, priceAt, fund, openPositions, order, createTrigger } = openFutures();
  fund(10_000);
  // Bought apart from the order with the exits, so that an exit closing the whole position instead
  // of the order's 0.1 would be noticed.
  order('BUY', '0.05');
  const openingOrder = order('BUY', '0.1', { price: priceAt(0.97) });
  const orderId = openingOrder.id;
  const stopLoss = createTrigger({ orderId, price: priceAt(0.9) });
  const takeProfit = createTrigger({ orderId, price: priceAt(0.99), comparison: 'GREATER_EQUAL' });
  // The price is already above that of `takeProfit`, but the order has not been filled yet.
  expect([stopLoss.state, takeProfit.state]).toEqual(['SUBMITTED', 'SUBMITTED']);
  // Below the limit of 0.97 but above the stop of 0.9, so only the purchase happens.
  moveTo(0.96);
  expect(openingOrder.status).toBe('closed');
  const { positionId } = openingOrder;
  expect(stopLoss).toMatchObject({ status: 'open', orderId: undefined, positionId });
  expect(openPositions()).toMatchObject([{ qty: '0.15' }]);
  moveTo(1.1);
  // The first purchase stays. The stop-loss has nothing left to protect.
  expect(openPositions()).toMatchObject([{ qty: '0.05' }]);
  expect([takeProfit.state, stopLoss.state]).toEqual(['TRIGGERED', 'CANCELED']);
});

test('the stop-loss of a trigger order waits until that has bought', () => {
  const { exchange, moveTo, priceAt, fund, openPositions, order, createTrigger } = openFutures();
  fund(10_000);
  order('BUY', '0.1');
  const [position] = exchange.positions.of(user);
  const purchase = createTrigger({
    side: 'BUY',
    type: 'MARKET_QTY',
    positionSide: 'BOTH',
    price: priceAt(0.95),
    quantity: money('0.1'),
  });
  const stopLoss = createTrigger({
    triggerId: purchase.id,
    price: priceAt(0.93),
    quantity: money('0.05'),
    type: 'MARKET_QTY',
  });
  expect(stopLoss.state).toBe('SUBMITTED');
  moveTo(0.945);
  expect(openPositions()).toMatchObject([{ qty: '0.2' }]);
  expect(stopLoss).toMatchObject({ status: 'open', triggerId: undefined, positionId: position?.id });
  // Below the stop at 0.93. It sells its own quantity, not all that the trigger bought: 0.1 + 0.1
  // - 0.05 = 0.15.
  moveTo(0.92);
  expect(stopLoss.state).toBe('TRIGGERED');
  expect(openPositions()).toMatchObject([{ qty: '0.15' }]);
});

test('a trailing stop follows the price after its activation', () => {
  const { step, priceAt, fund, openPositions, order, createTrigger } = openFutures();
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
  // Raises the peak to about 1.1 * 1.1 = 1.21 of the starting price, which puts the stop near
  // 1.15. The falls below lead to 1.174 and then 1.138.
  step('BTC', 1.1);
  // The price falls by 3%, and then by 6% in total. The stop triggers at 5%.
  step('BTC', 0.97);
  expect(stop.status).toBe('open');
  step('BTC', 0.97);
  expect(stop.state).toBe('TRIGGERED');
  expect(openPositions()).toEqual([]);
});
