/*
 * Checks arbitrage bots against a simulated exchange, from three angles: the app's offer of
 * withdrawable funding must match what the exchange would release, changes of the investment must
 * leave the accounts balanced even when interrupted, and a price jump must not be booked as
 * funding. Most expectations compare the USDT balance with its value before the bot was created,
 * with tolerances for fees.
 */
import { expect, test } from 'vitest';
import { queryMaxProfitWithDrawn } from '@/bot/change/money/arbitrageMargin';
import { day } from '@/network/clock/spans';
import { requirePair } from '../../../sandbox/exchange/core';
import { formatMoney } from '../../../sandbox/exchange/money';
import type { JsonObject } from '../../../sandbox/market/wire';
import { startExchange } from './botExchangeForTests';

test.each([
  ['after a fall', 0.8, true],
  ['after a rise, which takes up the margin of the short position', 1.2, false],
])('the exchange pays out as much funding of an arbitrage as the app offers %s', (_, factor, isFree) => {
  const { world, exchange, create, step, jump, shown } = startExchange();
  const bot = create('fsa', { base: 'BTC', quote: 'USDT', leverage: '2', investment: '20000' });
  // Lets funding accumulate before the price moves, so that there is something to withdraw.
  jump(20 * day);
  step('BTC', factor);
  const perpetual = requirePair(exchange, 'BTC.PERP', 'USDT');
  const legs = shown(bot).order.exchangeFSAOrder;
  if (!legs) throw new Error('no arbitrage');
  const offered = queryMaxProfitWithDrawn(legs, world.market.price(perpetual, exchange.events.now()));
  expect(Number(offered) > 0).toBe(isFree);
  // The app offers whole units, so the exchange's exact amount is rounded down first: 12.7 would
  // count as 12.
  expect(Math.floor(Number(formatMoney(bot.bot.extractable?.() ?? 0n)))).toBe(Number(offered));
});

test.each(['fsa', 'cm_fsa'])('an arbitrage (%s) changes both positions by the same amount', (type) => {
  const { exchange, create, step, jump, balance, shown } = startExchange();
  const before = balance('USDT');
  const bot = create(type, { base: 'BTC', quote: 'USDT', leverage: '2', investment: '5000' });
  const act = (action: string, body: JsonObject) => exchange.holdings.act('1', bot.id, action, body);
  /** Starts a transfer, and checks that no other one is accepted until it has ended. */
  const move = (direction: string, amount: string) => {
    act('transfer', { type: 'investment', direction, amount });
    expect(() => act('transfer', { type: 'investment', direction: 'in', amount: '100' })).toThrow(
      'under way',
    );
  };
  move('in', '1000');
  // Gives the transfer time to end. Without this, the next `move` would be refused as well.
  jump(5000);
  step('BTC', 1.2);
  move('out', '2000');
  jump(5000);
  // 5,000 + 1,000 − 2,000 leaves 4,000 invested, and a running bot can't pay out all of it.
  expect(() => act('transfer', { type: 'investment', direction: 'out', amount: '4000' })).toThrow('at most');
  // 4,000 are still invested. Price changes cancel out, so only fees are lost.
  expect(balance('USDT') + 4000 - before).toBeLessThan(0.01);
  expect(Math.abs(shown(bot).profit)).toBeLessThan(40);

  // The change is interrupted after its first half: 500 of the 1,000 are invested.
  move('in', '1000');
  act('interrupt', {});
  // 4,500 is the 4,000 from before plus the half that was invested; the other 500 are back in the
  // balance.
  expect(Math.abs(balance('USDT') + 4500 - before)).toBeLessThan(4);
  // The investment is what the user has paid, less what came back.
  const { investment } = exchange.holdings.toWire(bot).hm_order_data;
  expect(Number(investment)).toBeCloseTo(before - balance('USDT'), 6);
  // The first interruption has ended the change, so there is nothing left to interrupt.
  expect(() => act('interrupt', {})).toThrow('no change');
  act('cancel', {});
  expect(Math.abs(balance('USDT') - before)).toBeLessThan(40);
  // Cancelling must leave no remainder of any coin in the bot's own account.
  expect(exchange.ledger.coinsOf(bot.ledgerAccount)).toEqual([]);
});

test('does not count the price difference between a coin and its perpetual as funding', () => {
  const { exchange, create, step } = startExchange();
  const bot = create('cm_fsa', { base: 'BTC', quote: 'USDT', investment: '5000' });
  step('BTC', 1.2);
  exchange.holdings.act('1', bot.id, 'cancel', {});
  // No funding was due within these seconds.
  expect(exchange.holdings.toWire(bot).hm_order_data).toMatchObject({
    total_funding_fee: '0',
    realized_funding_fee_value: '0',
  });
});
