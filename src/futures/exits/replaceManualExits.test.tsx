/*
 * Replaces exits in a sandbox and checks both which exits and quantities are left and what the
 * user is told. The tests open a position, set exits, and pass the ids of existing ones to
 * `replaceExits`, with simulated faults or price moves in between. A replacement creates the new
 * exit before it cancels the old one, so a fault or price move can hit either step. Dialogs are
 * only found if `OverlayHost` was rendered before.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { useToasts } from '@/component/toast/toasts';
import { useExitsOfPosition } from '@/futures/orders/liveTriggers';
import { cancelTriggerOrder } from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Exit } from './exit';
import { type ExitTarget, toExit } from './exitOrders';
import {
  sandboxWithExitsForTests,
  symbol,
  fetchExits,
  fetchPositions,
  fetchLatestPrice,
  placeOrder,
  openPosition,
  ignoreOutcome,
  targetOf,
  exitAt,
} from './exitsForTests';
import { replaceManualExits } from './replaceManualExits';
import { setManualExits } from './setManualExits';
import { sendTrailingStop } from './useCreatePositionTrack';

const sandbox = sandboxWithExitsForTests();

/** `displayedIds`: all exits that the user sees. By default, only the edited ones. */
const replaceExits = (
  target: ExitTarget,
  exits: readonly Exit[],
  displayedIds = exits.flatMap(({ id }) => id ?? []),
) =>
  replaceManualExits(target, exits, {
    displayedIds,
    // More than any exit of these tests closes.
    openQuantity: async () => new SafeDecimal(1),
  });

test('reports that the stop-loss and trailing stop were not changed if that fails', async () => {
  const position = await openPosition('BUY');
  /** Sets a trailing stop that closes after a reversal by `callbackValue` percent, and replaces `old`. */
  const follow = (callbackValue: string, old?: FutureTriggerOrder) =>
    sendTrailingStop(position, { callbackType: 'CALLBACK_RATE', callbackValue }, old);
  await setManualExits(targetOf(position), [exitAt(position, 'sl', 2)]);
  const [stop] = await firstValueFrom(queryPendingTriggers(symbol));
  await follow('20');
  // The stop-loss is pending as well, and `callback_value` tells the trailing stop apart from it.
  const trailingStop = (await firstValueFrom(queryPendingTriggers(symbol))).find(
    ({ callback_value }) => callback_value,
  );
  render(<OverlayHost />);
  /** Rejects the next creation ("?"), or the next cancellation (an id). */
  const reject = (path: string) =>
    sandbox.simulate('faults', {
      path: `/futureApiHostV2/smart_trigger${path}`,
      kind: 'errorCode',
      times: 1,
    });
  // Waits until the dialog is gone, as the next `findByRole` could otherwise match the old one.
  const readAndClose = async (text: string) => {
    expect((await screen.findByRole('dialog')).textContent).toContain(text);
    await userEvent.click(screen.getByRole('button'));
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  };

  await reject('?');
  // The `id` makes this a replacement. Without it, the failure would be reported as an exit that
  // was not set, instead of one that was not changed.
  const tighter = { ...exitAt(position, 'sl', 1), id: stop?.trigger_id };
  await act(() => replaceExits(targetOf(position), [tighter]));
  await readAndClose('Your stop-loss was not changed');

  await reject('?');
  await act(() => follow('10', trailingStop));
  await readAndClose('Your trailing stop was not changed');

  // Only cancelling the old stop fails now, which needs no notice: the position is protected. The first tap creates the new stop,
  // the second one only tries to cancel the old one again.
  for (const _tap of [1, 2]) {
    // A fault is used up by one request, so each tap needs its own.
    await reject(`/${trailingStop?.trigger_id}`);
    expect(await act(() => follow('10', trailingStop))).toMatchObject({ status: 'rejected' });
    expect(screen.queryByRole('dialog')).toBeNull();
  }
});

test('reports a stop-loss as unchanged if it was to close more than its order has opened', async () => {
  const price = await fetchLatestPrice();
  // The limit is 2% below the price, so the order is still open when its stop-loss is set. Moving
  // the price to 0.97 then fills it, without reaching the stop at 0.8.
  const { id: orderId } = await placeOrder('BUY', {
    type: 'LIMIT',
    price: (price * 0.98).toFixed(1),
    amount: '0.01',
  });
  const stop: Exit = { mode: 'sl', by: 'price', value: (price * 0.8).toFixed(1), quantity: '0.01' };
  await setManualExits({ symbol, positionSide: 'LONG', orderId }, [stop]);
  await sandbox.movePrice(0.97);
  const position = await openPosition('BUY');
  const [old] = await firstValueFrom(queryPendingTriggers(symbol));
  render(<OverlayHost />);
  // The stop-loss of an order can only close what this order has opened, which is 0.01. So the user's stop-loss of 0.015 takes a
  // second request for the other 0.005. Both fail.
  await sandbox.simulate('faults', { path: '/futureApiHostV2/smart_trigger?', kind: 'errorCode', times: 2 });
  // This becomes two replacements: 0.01 with the old exit, and 0.005 without one. For the second,
  // `reportUnset` finds the old stop-loss by its mode, so both count as changes and "was not set"
  // must not appear.
  await act(() => replaceExits(targetOf(position), [{ ...stop, id: old?.trigger_id, quantity: '0.015' }]));
  const { textContent } = await screen.findByRole('dialog');
  expect(textContent).toContain('Your stop-loss was not changed');
  expect(textContent).not.toContain('was not set');
  expect(await fetchExits()).toHaveLength(1);
});

test('exits at the same price read as one, and are changed and cancelled together', async () => {
  const position = await openPosition('BUY');
  const target = targetOf(position);
  const stop = exitAt(position, 'sl', 2);
  const parts = ['0.001', '0.0021'].map((part) => ({ ...stop, quantity: part }));
  await setManualExits(target, [...parts, { ...exitAt(position, 'sl', 3), quantity: '0.001' }]);
  const { result } = renderHook(() => useExitsOfPosition(position.position_id));
  // `toSorted` compares strings, so the expected amounts must be passed in that order. The hook
  // follows live data, hence the waiting.
  const expectAmounts = (...amounts: string[]) =>
    waitFor(() => expect(result.current.slOrders.map(({ amount }) => amount).toSorted()).toEqual(amounts));
  await expectAmounts('0.001', '0.0031');

  // `equal_ids`: the other exits at the same price, which are displayed as one with this.
  const merged = result.current.slOrders.find(({ equal_ids }) => equal_ids);
  const exit = merged && toExit(merged);
  if (!exit?.id) throw new Error('There is no stop-loss for both parts');
  // The check before sending looks for the newest stop-loss on the exchange, which may be any of
  // the three. The default of `replaceExits` holds only the id of the edited exit, so the ids of
  // the others are passed too.
  const displayedIds = result.current.slOrders.flatMap(({ trigger_id, equal_ids = [] }) => [
    trigger_id,
    ...equal_ids,
  ]);
  await act(() => replaceExits(target, [{ ...exit, value: exitAt(position, 'sl', 1).value }], displayedIds));
  await expectAmounts('0.001', '0.0031');
  // The two parts, 0.001 and 0.0021, were replaced by a single exit of 0.0031. The other one is
  // the untouched 0.001.
  expect(await fetchExits()).toHaveLength(2);

  // Without an `id`, this adds an exit instead of replacing one. It has the same price as the
  // untouched 0.001, so both read as 0.003.
  await act(() => setManualExits(target, [{ ...exitAt(position, 'sl', 3), quantity: '0.002' }]));
  await expectAmounts('0.003', '0.0031');
  const both = result.current.slOrders.find(({ equal_ids }) => equal_ids);
  // Cancelling the merged exit must cancel its `equal_ids` too, or one of the two would stay and
  // still close its part.
  if (both) await act(() => cancelTriggerOrder(both, ignoreOutcome));
  await expectAmounts('0.0031');
  expect(await fetchExits()).toHaveLength(1);
});

test('a stop-loss of a part that the price reaches while it is moved closes this part once', async () => {
  const position = await openPosition('BUY');
  const target = targetOf(position);
  const part = { ...exitAt(position, 'sl', 5), quantity: '0.01' };
  await setManualExits(target, [part]);
  const [old] = await firstValueFrom(queryPendingTriggers(symbol));
  // The new stop-loss arrives after the old one has triggered.
  await sandbox.simulate('faults', {
    path: '/futureApiHostV2/smart_trigger?',
    kind: 'lateRequest',
    delay: 1500,
    times: 1,
  });
  const moved = { ...part, value: exitAt(position, 'sl', 10).value, id: old?.trigger_id };
  const moving = replaceExits(target, [moved]);
  // After 500 ms, the old exit should have passed the check that it is pending, while the new one
  // is still held back for about another second. An earlier price move could end the replacement
  // before anything is sent.
  await new Promise((resolve) => setTimeout(resolve, 500));
  // At 0.94, the price has passed the old stop at 5 but not the new one at 10.
  await sandbox.movePrice(0.94);
  const left = new SafeDecimal(position.positionQuantity).minus('0.01').toFixed();
  expect(await fetchPositions()).toMatchObject([{ positionQuantity: left }]);
  await moving;
  // Cancelling the old exit is rejected because it has triggered, so `cancelOldExit` cancels the
  // new one. It has a quantity of its own and would otherwise close another 0.01 later.
  expect(await fetchExits()).toEqual([]);
});

test('does not say that the old stop-loss still holds if the price has reached it before it was moved', async () => {
  const position = await openPosition('BUY');
  const target = targetOf(position);
  await setManualExits(target, [exitAt(position, 'sl', 5)]);
  const [old] = await firstValueFrom(queryPendingTriggers(symbol));
  render(<OverlayHost />);
  const toasts = renderHook(useToasts);
  const fault = { path: '/futureApiHostV2/smart_trigger?', kind: 'lateRequest', delay: 1500, times: 1 };
  await sandbox.simulate('faults', fault);
  // No quantity is added here, unlike in the test before.
  const moving = replaceExits(target, [{ ...exitAt(position, 'sl', 10), id: old?.trigger_id }]);
  await new Promise((resolve) => setTimeout(resolve, 500));
  await sandbox.movePrice(0.94);
  await act(() => moving);
  // `reportUnsetExits` shows this toast if the new exit was rejected and the old one is no longer
  // pending. The dialog would wrongly suggest that the old stop still protects the position.
  const text = 'This order is filled, triggered or cancelled already.';
  await waitFor(() => expect(toasts.result.current).toContainEqual(expect.objectContaining({ text })));
  expect(screen.queryByRole('dialog')).toBeNull();
});
