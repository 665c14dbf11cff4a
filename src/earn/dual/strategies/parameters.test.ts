/*
 * Runs one bot record through `parametersOf` and compares each parameter's current value with the
 * one prepared for the next round.
 */
import { expect, test } from 'vitest';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { start } from '@/earn/dual/products/productForTests';
import { parametersOf } from './parameters';

test('lists the parameters of a bot with their pending changes', () => {
  // `target_return` is 0.2 in both sets, so 20 equals 20 and nothing is pending, while
  // `target_min` is only in the prepared one.
  const bot: DualAutoBotOrder = {
    hm_order_id: '9',
    hm_order_type: 'dual_auto',
    sub_order_type: 'target_return',
    base: 'BTC',
    currency: 'USDT',
    strategy_state: 'running',
    create_time: start,
    hm_order_conf: { target_return: '0.2', target_max: '0.3' },
    prepare_conf: { target_return: '0.2', target_min: '0.1', target_max: '' },
  };
  // `next` is undefined without a pending change, and empty if the limit will be removed.
  expect(parametersOf(bot).map(({ field, value, next }) => [field.name, value, next])).toEqual([
    ['rate', '20', undefined],
    ['floor', undefined, '10'],
    ['ceiling', '30', ''],
    ['longestPeriod', undefined, undefined],
  ]);
});
