/*
 * Tests how the exits of an open one-click position are set, changed and cancelled, including
 * rejected requests, lost responses and changes from elsewhere. `openLong` gives each test a
 * position and `read`, which loads it again. Most checks compare with that stored state, because a
 * sheet can show values that were never saved. Calling `setOneClickExits` directly, past the
 * sheet, prepares a position or plays the part of another device.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { afterEach, expect, test } from 'vitest';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { useToasts } from '@/component/toast/toasts';
import { closeOneClickPart } from '@/futures/close/closeOneClick';
import { wholeExitsOf } from '@/futures/exits/displayedExits';
import { type Exit, type Exits, noExits } from '@/futures/exits/exit';
import { reportExitsOutcome } from '@/futures/exits/reportMissingExits';
import { setOneClickExits } from '@/futures/exits/setOneClickExits';
import { notifyUserChange } from '@/network/user/userChange';
import { noop, openLong, pressSet } from './oneClickExitsForTests';
import { openExitsOfPosition } from './openOneClickExits';

afterEach(() => act(discardSheets));

// The first attempt only brings the sheet up to date; the second one sends the stop-loss along
// with the take-profit.
test('sends no stop-loss if another device has set a take-profit, and shows it before the next attempt', async () => {
  const { order, read } = await openLong();
  render(<SheetsForTests />);
  act(() => openExitsOfPosition(order));
  const setStop = async () => {
    // Only the stop-loss has a button for 20%.
    await userEvent.click(await screen.findByRole('radio', { name: '20%' }));
    await pressSet();
  };
  // Waits for the sheet, so that it starts from a position without exits and is outdated after the
  // next change.
  await screen.findByRole('radio', { name: '20%' });

  // Another device sets the take-profit while the sheet is open.
  const profit = { mode: 'tp', by: 'percent', value: '50' } as const;
  await setOneClickExits(order, [profit], noop);
  await setStop();
  await screen.findByText(/profit: \+50 USDT/);
  // The take-profit is stored, and the stop-loss is still empty.
  expect((await read()).exits).toMatchObject([profit, { value: '' }]);
  await setStop();
  await waitFor(async () =>
    expect((await read()).exits).toEqual([profit, { mode: 'sl', by: 'percent', value: '20' }]),
  );
});

test('reports a rejected stop-loss in a dialog, but not a rejected removal', async () => {
  const { order, sandbox } = await openLong();
  render(<OverlayHost />);
  // The request that sets exits, for this position alone.
  const path = `/tradingBotApiHost/futures_lite/${order.hm_order_id}/tpsl`;
  // `known`: the exits before the change.
  const change = async (value: string, known: readonly Exit[] = noExits) => {
    // The fault applies to one request, so each change needs its own.
    await sandbox.simulate('faults', { path, kind: 'errorCode', times: 1 });
    const exits = [{ mode: 'sl', by: 'percent', value }] as const;
    await act(() =>
      setOneClickExits(order, exits, reportExitsOutcome(exits, known, order.hm_order_id, 'Set')),
    );
  };
  // Removes the stop-loss.
  await change('');
  // A position that keeps its stop-loss is still protected, so this failure needs no dialog.
  expect(screen.queryByRole('dialog')).toBeNull();
  // Nothing was known before, hence "not set". The next call knows of a stop-loss at 40000, hence
  // "not changed".
  await change('20');
  expect((await screen.findByRole('dialog')).textContent).toContain('Your stop-loss was not set');
  await change('20', [{ mode: 'sl', by: 'price', value: '40000' }]);
  // The dialog of the previous change may still be there at first, so this waits for the new text.
  await waitFor(() =>
    expect(screen.getByRole('dialog').textContent).toContain('Your stop-loss was not changed'),
  );
  // Another device has removed the displayed stop-loss.
  const removed: Exits = [noExits[0], { mode: 'sl', by: 'price', value: '40000' }];
  const exits = [{ mode: 'sl', by: 'percent', value: '20' }] as const;
  const report = reportExitsOutcome(exits, removed, order.hm_order_id, 'Set');
  // No fault is simulated here. The order claims a stop-loss at 40000 that the server doesn't
  // have, and this difference alone leads to the dialog.
  await act(() => setOneClickExits({ ...order, exits: removed }, exits, report));
  await waitFor(() => expect(screen.getByRole('dialog').textContent).toContain('Stop-loss Not set'));
  // Closes the dialog.
  act(notifyUserChange);
});

test('an exit of the position with a partial quantity keeps that quantity when its value is changed', async () => {
  const { order, read } = await openLong();
  await setOneClickExits(order, [{ mode: 'sl', by: 'percent', value: '10', quantity: '0.002' }], noop);
  // Loads the order again, because `order` doesn't contain the exit that was just set.
  const positionToExit = await read();
  render(<SheetsForTests />);
  act(() => openExitsOfPosition(positionToExit));
  await userEvent.click(await screen.findByRole('radio', { name: '20%' }));
  await pressSet();
  // The sheet changes 10 to 20 percent. Losing the quantity would turn an exit for 0.002 into one
  // for the whole position.
  await waitFor(async () =>
    expect(wholeExitsOf(await read())?.[1]).toMatchObject({ quantity: '0.002', value: '20' }),
  );
});

test('a trailing exit shows no error before its distance is typed', async () => {
  const { order } = await openLong();
  render(<SheetsForTests />);
  act(() => openExitsOfPosition(order));
  await userEvent.click(await screen.findByRole('checkbox', { name: 'Trailing' }));
  const distance = screen.getByRole('textbox', { name: 'Callback' });
  expect(screen.queryByText(/how far the price has to turn back/)).toBeNull();
  // The button is disabled although no error is shown: a missing distance can't be sent, but isn't
  // the user's mistake yet.
  expect(screen.getByRole('button', { name: 'Set' })).toHaveProperty('disabled', true);
  // Zero is a typed value, and it is invalid, so the message appears now.
  await userEvent.type(distance, '0');
  expect(screen.getByText(/how far the price has to turn back/)).toBeTruthy();
});

test('emptying the fields cancels a trailing stop-loss after a confirmation', async () => {
  const { order, read } = await openLong();
  await setOneClickExits(order, [{ mode: 'sl', by: 'trailing', value: '5' }], noop);
  const changedOrder = await read();
  expect(changedOrder.exits?.[1]).toMatchObject({ by: 'trailing', value: '5' });
  const activated = wholeExitsOf({ ...changedOrder, is_triggered_trailing: true });
  // The trailing of the stop-loss has begun. The take-profit is first in the list and doesn't
  // trail, so the flag of the order doesn't apply to it.
  expect(activated?.map(({ hasBegun }) => hasBegun)).toEqual([false, true]);
  render(
    <>
      <SheetsForTests />
      <OverlayHost />
    </>,
  );
  act(() => openExitsOfPosition(changedOrder));
  // Searching for a ticked box also shows that the sheet has recognised the stored exit. Unticking
  // it leaves the field empty.
  await userEvent.click(await screen.findByRole('checkbox', { name: 'Trailing', checked: true }));
  await pressSet();
  await userEvent.click(await screen.findByRole('button', { name: 'Keep it' }));
  expect((await read()).exits).toEqual(changedOrder.exits);
  // After "Keep it" the sheet is still open with its empty field, so setting it again repeats the
  // question.
  await pressSet();
  await userEvent.click(await screen.findByRole('button', { name: 'Cancel order' }));
  await waitFor(async () => expect((await read()).exits).toEqual(noExits));
});

test('finds a stop-loss after a lost response, though a part was closed while the sheet was open', async () => {
  const { order, read, sandbox } = await openLong();
  render(<SheetsForTests />);
  act(() => openExitsOfPosition(order));
  await userEvent.click(await screen.findByRole('radio', { name: '20%' }));
  // Changes the position after the choice of 20%, so the later search for the stop-loss has to
  // cope with another size.
  await act(() => closeOneClickPart(order, '0.005', noop));
  await screen.findByText(/include the parts that are closed/);
  const path = `/tradingBotApiHost/futures_lite/${order.hm_order_id}/tpsl`;
  // The server stores the stop-loss, but the app gets no answer and has to find out by itself.
  await sandbox.simulate('faults', { path, kind: 'lostResponse', times: 1 });
  const toasts = renderHook(useToasts);
  // Toasts from before the attempt are excluded below, so that only its own outcome counts.
  const earlierToasts = toasts.result.current;
  await pressSet();
  await waitFor(async () => expect((await read()).exits?.[1]).toMatchObject({ by: 'percent', value: '20' }));
  const texts = () => toasts.result.current.filter((shown) => !earlierToasts.includes(shown));
  // Exactly one message is expected: the success, without an error about the lost response before
  // it.
  await waitFor(() => expect(texts()).toMatchObject([{ text: 'Take-profit / stop-loss saved' }]));
});
