/*
 * Checks that stops by loss use the result of the whole bot, not only what it holds at the moment.
 * Money that has left the grid as paid profit, and losses from a part closed earlier, have to
 * count as well.
 */
import { expect, test } from 'vitest';
import { usdPriceOf } from '../core';
import { formatMoney, multiply, sumOf } from '../money';
import { checkBooks, user } from './forTests';
import { endedByStop, openStopCase } from './stopsForTests';

test('a stop by loss counts profit that was paid out', () => {
  const { exchange, bot, act, step } = openStopCase('spot grid', {
    row: 100,
    quote_total_investment: '20000',
  });
  // Ends at the starting price after 15 falls and rises, so that the grid has collected profit.
  for (let i = 0; i < 30; i += 1) step(i % 2 ? 1 / 0.97 : 0.97);
  const profit = Number(formatMoney(bot.bot.extractable!()));
  expect(profit).toBeGreaterThan(5);
  const coins = exchange.ledger.coinsOf(bot.ledgerAccount);
  const value = sumOf(coins, ([coin, amount]) => multiply(usdPriceOf(exchange, coin), amount));
  const total = Number(formatMoney(value)) - 20_000;
  // With a total of 30 and a profit of 20, the stop is at 20. The payout leaves 10 in the bot,
  // which would trigger the stop if the 20 paid out weren't counted.
  const stop = { type: 'stop-loss', stop_type: 'profit_amount', value: String(total - profit / 2) };
  act('trigger_price', { list: [stop] });
  act('take_profit');
  step(1);
  expect(bot.status).toBe('open');
});

test('a stop by loss counts the loss of a part of a futures grid that was closed before', () => {
  const { exchange, bot, act, step } = openStopCase('long grid');
  const balance = () => Number(formatMoney(exchange.ledger.balance(`${user}/spot`, 'USDT')));
  // The grid is already paid for here, so its 3000 are added back.
  const before = balance() + 3000;
  act('trigger_price', { list: [{ type: 'stop-loss', stop_type: 'profit_amount', value: '-150' }] });
  step(0.98);
  act('reduce', { amount: '0.02' });
  for (let i = 0; i < 100 && bot.status === 'open'; i += 1) step(0.998);
  expect(bot).toMatchObject(endedByStop);
  // Leaves 10 beyond the limit of 150 for fees and the size of the last step.
  expect(balance() - before).toBeGreaterThan(-160);
  checkBooks(exchange);
});
