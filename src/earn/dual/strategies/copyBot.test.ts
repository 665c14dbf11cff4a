/*
 * Checks what a copied bot's draft does with the highest purchase price: it stays in the inputs
 * until the market is above it, and then moves to `passedPrice`.
 */
import { expect, test } from 'vitest';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { start } from '@/earn/dual/products/productForTests';
import { parseToACCreateParams as draftFromBot } from './copyBot';

/** Buys 8% below the market price, but at most at 25,000 USDT, and sells 10% above it. */
const bot: DualAutoBotOrder = {
  hm_order_id: '9',
  hm_order_type: 'dual_auto',
  sub_order_type: 'adv_cycle_buy',
  base: 'BTC',
  currency: 'USDT',
  strategy_state: 'running',
  create_time: start,
  hm_order_conf: { buy_bound_min: '0.08', buy_price: '25000', change_bound_min: '0.1' },
};
/**
 * Percentages as typed in the form, while the bot's record holds fractions: 0.08 becomes "8".
 */
const distances = { buyDistance: '8', sellDistance: '10' };

// `Number(undefined)` is NaN, which is never greater, so an unknown price keeps the limit.
test.each(['9000', undefined])('a copy keeps the parameters of the bot at a market price of %s', (price) => {
  expect(draftFromBot(bot, price).inputs).toEqual({ ...distances, highestPrice: '25000' });
});

test('a copy has no maximum purchase price if the market price has passed that of the bot', () => {
  const { inputs, passedPrice } = draftFromBot(bot, '26000');
  expect(inputs).toEqual(distances);
  expect(passedPrice).toBe('25000');
});
