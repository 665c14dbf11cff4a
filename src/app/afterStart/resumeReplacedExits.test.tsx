/*
 * Checks that a replaced exit order doesn't stay beside its successor when the app is closed
 * between setting the new one and cancelling the old one. Some tests run the real replacement,
 * lose the response to the creation, and restart. The others build that state by hand and pass it
 * to the follow-up directly through `runLate` and `remainingOf`. The results are read from the
 * open trigger orders, where the price or callback value shows which order has survived.
 */
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exitRequestOf } from '@/futures/exits/exitOrders';
import { replacedExitFollowUp } from '@/futures/exits/replacedExit';
import { replaceManualExits } from '@/futures/exits/replaceManualExits';
import { setManualExits } from '@/futures/exits/setManualExits';
import { sendTrailingStop } from '@/futures/exits/useCreatePositionTrack';
import { cancelTriggerOrder } from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import {
  createTriggerPath,
  openLong,
  pair,
  readTriggerPrices,
  readTriggers,
  runLate,
  stopLoss,
} from './futuresOrdersForTests';
import { remainingOf, restartsForTests } from './restartsForTests';

// When the user changes the stop-loss of a position, the app first sets the new one, and then cancels the old one. Here, it is
// closed in between.

// The user confirms each alert.
vi.mock('@/component/alert/AlertOb', () => ({ AlertOb: vi.fn(() => of(true)) }));

const { sandbox, loseNextResponse, restartApp } = restartsForTests();

const openLongWithStop = async (stop: typeof stopLoss & { quantity: string }) => {
  const { position_id: positionId } = await openLong();
  const target = { symbol: pair.symbol, positionSide: 'LONG', positionId } as const;
  await setManualExits(target, [stop]);
  // The position has just been opened, so its only trigger order is the stop-loss set above.
  const [old] = await readTriggers();
  if (!old) throw new Error('There is no stop-loss');
  return { target, old };
};

test('cancels the old stop-loss after a restart, if only the new one was set', async () => {
  const stop = { ...stopLoss, quantity: '0.02' };
  const { target, old } = await openLongWithStop(stop);
  await loseNextResponse(createTriggerPath);
  // Not awaited, as the replacement is still under way when the app restarts. The `id` of the old
  // trigger order marks the new exit as its replacement.
  void replaceManualExits(target, [{ ...stop, value: '35000', id: old.trigger_id }], {
    displayedIds: [old.trigger_id],
    openQuantity: async () => new SafeDecimal('0.02'),
  });
  // Two orders mean that the new stop-loss exists and the old one isn't cancelled yet. An earlier
  // restart would test another state.
  await vi.waitFor(async () => expect(await readTriggers()).toHaveLength(2));
  restartApp();
  await vi.waitFor(async () => expect(await readTriggers()).toMatchObject([{ trigger_price: '35000' }]));
});

test('cancels the old trailing stop after a restart, if only the new one was set', async () => {
  const position = await openLong();
  const setTrailingStop = (percentage: string, old?: FutureTriggerOrder) =>
    sendTrailingStop(position, { callbackType: 'CALLBACK_RATE', callbackValue: percentage }, old, () => {});
  await setTrailingStop('20');
  const [old] = await readTriggers();
  await loseNextResponse(createTriggerPath);
  // Passing `old` makes this a replacement. The first call had none, so it only created an order.
  void setTrailingStop('10', old);
  await vi.waitFor(async () => expect(await readTriggers()).toHaveLength(2));
  restartApp();
  // The callback rate is sent as a percentage but read as a fraction: 10 becomes 0.1, while the
  // old order would show 0.2.
  await vi.waitFor(async () => expect(await readTriggers()).toMatchObject([{ callback_value: '0.1' }]));
});

test('cancels the old stop-loss of a part after a restart, if the new one has closed that part', async () => {
  const { target, old } = await openLongWithStop({ ...stopLoss, quantity: '0.01' });
  const newStop = { ...stopLoss, value: '65000', quantity: '0.01' };
  const [created] = await setManualExits(target, [newStop]);
  if (created?.status !== 'accepted') throw new Error('There is no new stop-loss');
  // The lower price triggers the new stop-loss at 65000, but not the old one at 38000, which is
  // therefore the only one left.
  await sandbox().movePrice('BTC', 0.9);
  expect(await readTriggerPrices()).toEqual([38_000]);
  const replaced = { request: exitRequestOf(target, newStop), old };
  // The new order is no longer open here, but it was executed, not cancelled. Keeping the old one
  // would let it close another 0.01 of the position.
  expect(await runLate(replacedExitFollowUp, replaced, { reply: created.reply })).toBe(true);
  expect(await readTriggerPrices()).toEqual([]);
});

test('cancels the rest of several equal stop-losses after a restart, if the app was closed in between', async () => {
  const { position_id: positionId } = await openLong();
  const target = { symbol: pair.symbol, positionSide: 'LONG', positionId } as const;
  const part = { ...stopLoss, quantity: '0.01' };
  // Both orders have the same price and quantity, so only their ids distinguish them.
  await setManualExits(target, [part, part]);
  const [first, second] = await readTriggers();
  if (!first || !second) throw new Error('There are no equal stop-losses');
  const newStop = { ...stopLoss, value: '35000', quantity: '0.02' };
  const [created] = await setManualExits(target, [newStop]);
  if (created?.status !== 'accepted') throw new Error('There is no new stop-loss');
  // Simulates a replacement that was interrupted after cancelling the first of the two old orders.
  await cancelTriggerOrder(first, () => {});

  // One entry stands for both orders: its own id is already cancelled, and `equal_ids` holds the
  // one still open. The follow-up must not stop at the missing first id.
  const old = { ...first, equal_ids: [second.trigger_id] };
  const replaced = { request: exitRequestOf(target, newStop), old };
  expect(await remainingOf(replacedExitFollowUp, replaced, created)).toBe('automatic');
  expect(await runLate(replacedExitFollowUp, replaced, created)).toBe(true);
  expect(await readTriggerPrices()).toEqual([35_000]);
  // After the run, the same data must yield no more work, so that a repeated check does nothing.
  expect(await remainingOf(replacedExitFollowUp, replaced, created)).toBe('nothing');
});

test('keeps the old stop-loss after a restart, if the user has cancelled the new one', async () => {
  const { target, old } = await openLongWithStop({ ...stopLoss, quantity: '0.02' });
  const request = {
    ...target,
    type: 'CLOSE',
    side: 'SELL',
    position_side: 'LONG',
    trigger_type: 'LESS_EQUAL',
    trigger_price_type: 'LASTPRICE',
  } as const;
  // No trigger order has this id any more.
  const reply = { trigger_id: 'cancelled' };
  // `true` doesn't mean that an order was cancelled: the follow-up has also ended if it leaves the
  // old stop-loss in place. Without it, the position would have no stop-loss at all.
  expect(await runLate(replacedExitFollowUp, { request, old }, { reply })).toBe(true);
  expect(await readTriggerPrices()).toEqual([38_000]);
});
