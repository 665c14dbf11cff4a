/*
 * Tests closing one-click positions in a sandbox: all at once after a confirmation, and in part
 * through the close sheet. The tests use the real dialogs and then check toasts, sent requests or
 * the positions that the API returns. `preparePartialClose` takes the two tests of partial closes
 * up to the last tap, so that they differ only in whether the response arrives.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { type FollowUpHandlers, trackRequests } from '@/change/recovery/trackRequests';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { useToasts } from '@/component/toast/toasts';
import { closeOneClick } from '@/futures/close/closeOneClick';
import { partExitsFollowUp } from '@/futures/exits/partExitsFollowUp';
import { setPartExit } from '@/futures/exits/setPartExit';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { closeAllOneClick } from '@/futures/screens/close/closeAllOneClick';
import { openOneClickClose } from '@/futures/screens/close/openOneClickClose';
import { noop, openPosition, press, startSandboxForEachTest } from './positionActionsForTests';

/**
 * A getter, because the sandbox is started anew for each test and can't be read while the file
 * loads.
 */
const getSandbox = startSandboxForEachTest();

test('does not report a position as open if a stop-loss has closed it during the confirmation', async () => {
  // Both positions are in the list that the dialog gets. The first one is closed only after the
  // dialog was asked to open.
  const shown = [await openPosition('BTC.PERP/USDT'), await openPosition('ETH.PERP/USDT')] as const;
  const toasts = renderHook(useToasts);
  render(<OverlayHost />);
  // Not awaited, since it can't finish before the button in the dialog is pressed below.
  act(() => void closeAllOneClick(shown));
  // As if a stop-loss had closed the first position.
  await closeOneClick(shown[0], noop);
  await press('Close all');
  // The list must match exactly one toast: it counts only the second position, and no other toast
  // calls the first one open.
  await waitFor(() => expect(toasts.result.current).toMatchObject([{ text: 'Closing 1 position' }]));
});

test('closes all positions of one direction, also one that is still being filled', async () => {
  // The entry price of a first position serves as the market price. This position is also the
  // second one that the dialog has to close.
  const market = Number((await openPosition('BTC.PERP/USDT')).active_position_avg_price);
  // A limit order this large is filled in two parts. The clock stops until the user confirms.
  getSandbox().clock.set(getSandbox().clock.now(), true);
  const large = { investInfo: { invest: '3000' }, available: '5000' };
  const { hm_order_id } = await openPosition('BTC.PERP/USDT', {
    ...large,
    mode: 'Limit',
    price: (market * 0.98).toFixed(1),
  });
  // The limit lies at 0.98 of the market price, so a fall to 0.97 reaches it. At 60,000 that is a
  // limit of 58,800 and a price of 58,200.
  await getSandbox().movePrice('BTC', 0.97);
  const displayed = await firstValueFrom(OneClickAPI.getActiveOrders());
  // Makes sure that the order really is half-way. If it were filled already, the test would pass
  // without covering this case.
  expect(displayed.find((order) => order.hm_order_id === hm_order_id)?.limit_order_status).toBe(
    'PartialFilled',
  );
  render(<OverlayHost />);
  act(() => void closeAllOneClick(displayed));
  const confirmButton = await screen.findByRole('button', { name: 'Close all' });
  expect(screen.getByRole('dialog').textContent).toContain('DirectionLong');
  // Moves the clock on by a minute and lets it run again, so the filling can go on while the
  // positions are being closed.
  getSandbox().clock.set(getSandbox().clock.now() + 60_000, false);
  await userEvent.click(confirmButton);
  await waitFor(async () => expect(await firstValueFrom(OneClickAPI.getActiveOrders())).toEqual([]));
});

/** Opens a position of about 0.0145 BTC with an exit for a part of it, and selects 0.01 BTC to close and the exit to cancel. */
const preparePartialClose = async () => {
  // Of about 0.0145 BTC, 0.0045 remain after closing 0.01. The exit for 0.005 set below is larger
  // than that, so it counts as one that could close the whole rest.
  const order = await openPosition('BTC.PERP/USDT');
  // After a close of 0.01, this exit could close all of the rest.
  await setPartExit(order, { mode: 'tp', by: 'percent', value: '50', quantity: '0.005' }, noop);
  // Asks the API again at each call. The order from the opening doesn't know the exit that was
  // added since.
  const read = () => firstValueFrom(OneClickAPI.getOrder(order));
  const position = await read();
  render(<OverlayHost />);
  render(<SheetsForTests />);
  act(() => openOneClickClose(position));
  const quantity = await screen.findByRole('textbox', { name: 'Amount to close' });
  // At first, the whole position is selected, with which all exits end.
  expect(screen.getByText('Ends with the position')).toBeTruthy();
  expect(screen.queryByText('The money stays in the position.')).toBeNull();
  // Typing adds to the text in the field, so the preselected quantity has to go first.
  await userEvent.clear(quantity);
  await userEvent.type(quantity, '0.01');
  expect(screen.getByText('The money stays in the position.')).toBeTruthy();
  await userEvent.click(
    screen.getByRole('checkbox', { name: 'Also cancel the take-profit / stop-loss of parts' }),
  );
  // Returns a function instead of the exits, because the tests wait until a later reading shows
  // none.
  return { id: order.hm_order_id, readPartExits: async () => (await read()).partExits };
};

test('a partial close cancels exits that could close too much of the rest, if selected', async () => {
  const reduce = vi.spyOn(OneClickAPI, 'reduce');
  const { readPartExits } = await preparePartialClose();
  await press('Close 0.01 BTC at market');
  await waitFor(async () => expect(await readPartExits()).toEqual([]));
  // The default slippage limit.
  expect(reduce.mock.calls[0]?.[1]).toEqual({ quantity: '0.01', slippage: '0.005' });
});

test('offers to cancel these exits later if the response to the partial close is lost', async () => {
  // The spy doesn't replace the request. It only records the quantity and slippage limit for the
  // check at the end.
  const reduce = vi.spyOn(OneClickAPI, 'reduce');
  const { id, readPartExits } = await preparePartialClose();
  const path = `/tradingBotApiHost/futures_lite/${id}/liquidate`;
  // Loses a single response. Later requests, such as the one that cancels the exits, are answered
  // normally.
  await getSandbox().simulate('faults', { path, kind: 'lostResponse', times: 1 });
  await press('Close 0.01 BTC at market');
  // Only the follow-up that this test needs is registered, hence the cast to the full type below.
  const handlers = { 'futures.partExits': async () => partExitsFollowUp };
  const following = trackRequests(handlers as unknown as FollowUpHandlers).subscribe();
  // Ends the tracking even if an expectation fails, so that it can't react to requests of later
  // tests.
  onTestFinished(() => following.unsubscribe());
  // The offer appears only through the tracking started above, as the form itself never got an
  // answer.
  await screen.findByText(/of parts are still set/);
  await press('Cancel them');
  await waitFor(async () => expect(await readPartExits()).toEqual([]));
  expect(reduce.mock.calls[0]?.[1]).toEqual({ quantity: '0.01', slippage: '0.005' });
});
