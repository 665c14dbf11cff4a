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
