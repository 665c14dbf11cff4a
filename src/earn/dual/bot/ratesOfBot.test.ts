import { expect, test } from 'vitest';
import { day } from '@/network/clock/spans';
import { readBot } from './autoTerms';
import { ratesOfBot } from './ratesOfBot';

const start = 20_000 * day;
/** `rota`: return of all settled rounds, as a fraction. */
const botWith = (round: object, rota?: string) =>
  readBot({
    hm_order_id: '1',
    hm_order_type: 'dual_auto',
    sub_order_type: 'adv_cycle_buy',
    base: 'BTC',
    currency: 'USDT',
    origin_dual_type: 'DUAL_CURRENCY',
    create_time: start,
    auto_static: { rota },
    current_invest: {
      dual_type: 'DUAL_CURRENCY',
      currency_settle_ratio: '0.01',
      // Ignored, as the round invests USDT.
      base_settle_ratio: '0.5',
      create_time: start + 10 * day,
      expire_time: start + 20 * day,
      settlement_state: 'UNSETTLED',
      ...round,
    },
  });

// Expected: yearly rate of the round, and its average with the rate before. The round earns 1% in 10 days, or 36.5% a year; 2% in
// the 10 days before are 73% a year. Earlier losses are left out of the average.
test.each([
  ['no earlier profit', botWith({}), ['+36.5%', '+36.5%']],
  ['2% profit in the ten days before', botWith({}, '0.02'), ['+36.5%', '+54.75%']],
  // The profit of a settled round is part of the total.
  [
    '2% profit in the twenty days until its end',
    botWith({ settlement_state: 'SETTLED' }, '0.02'),
    ['+36.5%', '+36.5%'],
  ],
  ['an earlier loss', botWith({}, '-0.02'), ['+36.5%', '+36.5%']],
  ['a round without a ratio', botWith({ currency_settle_ratio: '' }, '0.02'), ['--', '--']],
])('yearly rates of a bot with %s', (_, bot, rates) => {
  expect(Object.values(ratesOfBot(bot) ?? {})).toEqual(rates);
});

test('has no rate between two rounds', () => {
  expect(ratesOfBot({ ...botWith({}), current_invest: undefined })).toBeUndefined();
});
