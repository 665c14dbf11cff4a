/*
 * Runs a flexible deposit on a simulated exchange through two days of interest and two
 * withdrawals.
 */
import { expect, test } from 'vitest';
import { day } from '../../../core/spans';
import { checkBooks, openExchange, user } from '../forTests';

test('a flexible deposit earns interest each day, and pays it out with the last part', () => {
  const { exchange, jump } = openExchange();
  const { holdings, ledger } = exchange;
  const before = ledger.balance(`${user}/spot`, 'BTC');
  const deposit = holdings.create(user, 'flexible_deposit', { coin: 'BTC', amount: '0.5' });
  jump(2 * day);
  checkBooks(exchange);
  const act = (action: string, amount: string) =>
    holdings.act(user, deposit.id, action, { coin: 'BTC', amount });
  // The limit is the principal, so the 0.00002 BTC of interest don't raise it.
  expect(() => act('redeem', '0.50001')).toThrow('at most 0.5');
  act('redeem', '0.2');
  // Equals the principal that is left, 0.5 - 0.2, so `redeem` ends the deposit instead of
  // transferring a part.
  act('redeem', '0.3');
  expect(deposit.status).toBe('closed');
  // 0.5 at 0.00002 a day, for two days: 0.00002 BTC. `Money` has 18 decimals.
  expect(ledger.balance(`${user}/spot`, 'BTC') - before).toBe(20_000_000_000_000n);
  checkBooks(exchange);
});
