/*
 * Runs raw records through `toTriggerOrder`, then `toExit`, to check which become exits.
 */
import { expect, test } from 'vitest';
import { toTriggerOrder } from '@/futures/orders/triggerOrder';
import { toExit } from './exitOrders';

test('ignores the quantity of an order that closes the whole position', () => {
  // A quantity of '0' is a truthy string, so `exitRequestOf` would turn it into `MARKET_QTY`
  // instead of `CLOSE`.
  const waiting = { position_side: 'LONG', trigger_type: 'LESS_EQUAL', trigger_price: '90', amount: '0' };
  expect(toExit(toTriggerOrder({ ...waiting, type: 'close' }))).toMatchObject({
    value: '90',
    quantity: undefined,
  });
});

test('does not mistake a trailing stop for a stop-loss with the same trigger type', () => {
  const trailing = { position_side: 'LONG', trigger_type: 'LESS_EQUAL', callback_type: 'CALLBACK_RATE' };
  // Holds whether `exitKindOf` gives `trailingStop` or nothing, as `toExit` drops both.
  expect(toExit(toTriggerOrder(trailing))).toBeUndefined();
});
