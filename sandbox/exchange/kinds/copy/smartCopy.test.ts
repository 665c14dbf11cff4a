import { expect, test } from 'vitest';
import { checkBooks, day, openExchange, user } from '../forTests';

test('a signal is followed with a perpetual, too, and more margin under it can be taken out again', () => {
  const { exchange, jump } = openExchange();
  const { holdings } = exchange;
  const asked = { base: 'ETH.PERP', quote: 'USDT', amount: '200', leverage: '3' };
  const copy = holdings.create(user, 'smart_copy', asked);
  const move = (direction: string, amount: string) =>
    holdings.act(user, copy.id, 'transfer', { type: 'margin', direction, amount });
  for (let i = 0; i < 10; i += 1) jump(day);
  expect(copy.history.trades.length).toBeGreaterThan(0);
  move('in', '50');
  expect(() => move('out', '1000')).toThrow('at most');
  move('out', '40');
  checkBooks(exchange);
  holdings.act(user, copy.id, 'cancel', {});
  checkBooks(exchange);
});

test('with a perpetual, too, it ends at the loss that its user has set', () => {
  const { exchange, jump } = openExchange();
  const { holdings, market, events } = exchange;
  const asked = { base: 'ETH.PERP', quote: 'USDT', amount: '200', leverage: '3', loss_stop_ratio: '-0.3' };
  const copy = holdings.create(user, 'smart_copy', asked);
  const isHolding = () => copy.history.trades.length % 2 === 1;
  for (let i = 0; i < 400 && !isHolding(); i += 1) jump(day / 24);
  expect(isHolding()).toBe(true);
  market.stepCoin('ETH', 0.85, events.now());
  jump(5000);
  expect([copy.status, copy.reason]).toEqual(['canceled', 'loss_stop']);
  checkBooks(exchange);
});
