/*
 * Runs the actions on one-click positions against a sandbox: closing, adding, reversing, the menu,
 * and cancelling the rest of an opening. Tests that need an accepted position get it from
 * `openPosition`, while the last one converts handwritten fields to control the fill and the
 * prices exactly. Results are checked in returned outcomes, on the screen and in the calls
 * recorded by spies. Tests that press buttons in sheets or confirmations render `SheetsForTests`
 * or `OverlayHost` beforehand.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { closeOneClick } from '@/futures/close/closeOneClick';
import { setPartExit } from '@/futures/exits/setPartExit';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickOrder';
import { addToOneClickPosition } from '@/futures/open/oneClick/addToOneClickPosition';
import { reverseOneClick } from '@/futures/reverse/reverseOneClick';
import { closeAllOneClick } from '@/futures/screens/close/closeAllOneClick';
import * as slippage from '@/order/submit/checkSlippage';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { OneClickPositions } from './position/OneClickPositions';
import { openPositionMenu } from './position/openPositionMenu';
import { PositionCard } from './position/PositionCard';
import { noop, openPosition, press, startSandboxForEachTest } from './positionActionsForTests';

/**
 * Registers the hooks that start and close the sandbox, so it is called once at the top level. The
 * function it returns is for use inside tests, as there is no sandbox before `beforeEach` has run.
 */
const getSandbox = startSandboxForEachTest();

test('the history stays visible after the user has closed the last position', async () => {
  signInForTests(getSandbox().origin, signedIn, { isEnableManualAccount: true });
  const order = await openPosition('BTC.PERP/USDT');
  render(<OneClickPositions isOneClick={false} isActive />);
  // Waits until the position is listed. Without this, the check for a missing button below could
  // pass merely because the list hasn't loaded yet.
  await screen.findByRole('button', { name: /^Close, / });
  await act(() => closeOneClick(order, noop));
  await waitFor(() => expect(screen.queryByRole('button', { name: /^Close, / })).toBeNull());
  expect(screen.getByRole('tab', { name: 'History' })).toBeTruthy();
});

test('adds, reverses and closes nothing if the user rejects the price impact', async () => {
  const order = await openPosition('BTC.PERP/USDT');
  // Each check returns a warning, which the user doesn't accept.
  const checkSpy = vi
    .spyOn(slippage, 'checkSlippageWithWarning')
    .mockReturnValue(of({ about: 'slippage', ask: () => of(false) }));
  const latestPrice = order.active_position_avg_price ?? '0';
  // No request was sent.
  const stopped = { status: 'stopped', done: 0 };
  expect(await addToOneClickPosition(order, '10', noop)).toEqual(stopped);
  expect(await reverseOneClick({ order, latestPrice }, noop)).toEqual(stopped);
  render(<OverlayHost />);
  // Not awaited yet, because the promise settles only after the confirmation has been answered.
  // Awaiting it here would keep the test from reaching the press.
  const closing = closeAllOneClick([order]);
  await press('Close all');
  expect(await closing).toEqual(stopped);
  // Adding, the closing order of the reversal, and closing.
  expect(checkSpy.mock.calls.map(([{ side, quantityType }]) => [side, quantityType])).toEqual([
    ['BUY', 'quote'],
    ['SELL', 'base'],
    ['SELL', 'base'],
  ]);
  // The recorded calls are read before this, as restoring the spy also clears them. The call below
  // then runs without the mocked warning.
  checkSpy.mockRestore();
  // With a slippage limit, no confirmation is needed.
  expect(await addToOneClickPosition(order, '10', noop, { slippage: '0.01' })).toMatchObject({
    status: 'accepted',
  });
});

test('offers no margin changes for positions with prop trading funds', async () => {
  await getSandbox().simulate('futures/stage', { funds: '1000' });
  const ownPosition = await openPosition('ETH.PERP/USDT');
  const fundedPosition = await openPosition('BTC.PERP/USDT', {
    investment_from: 'FUTURES_LITE_PROP_TRADING_REAL',
  });
  render(<SheetsForTests />);
  // Opens the menu, collects the texts of its buttons and discards the sheet, so that the next
  // call doesn't also collect the buttons of this menu.
  const itemsOf = async (order: typeof ownPosition) => {
    act(() => openPositionMenu(order));
    // This item is displayed because `isOnOwnPage` is false by default. Finding it shows that the
    // menu has been rendered and its buttons can be read.
    await screen.findByRole('button', { name: 'Details' });
    const items = screen.getAllByRole('button').map(({ textContent }) => textContent);
    act(discardSheets);
    return items;
  };
  // The user's own position is the counterpart: without it, the test would also pass if the item
  // were missing for every position.
  expect(await itemsOf(ownPosition)).toContain('Margin');
  expect(await itemsOf(fundedPosition)).not.toContain('Margin');

  // A stop-loss of a part doesn't protect the whole position.
  await act(() => setPartExit(ownPosition, { mode: 'sl', by: 'percent', value: '20' }, noop));
  // The comparison below needs the exact text, as the tag of a stop-loss that is set would be part
  // of the button's text.
  act(() => openPositionMenu(ownPosition));
  await screen.findByRole('button', { name: /of parts/ });
  expect(screen.getByRole('button', { name: /^Stop-loss/ }).textContent).toBe('Stop-loss');
});

test('asks before cancelling the rest of an opening, and marks a stop-loss beyond the liquidation price', async () => {
  // Only records calls and leaves the method itself in place. The shared `afterEach` restores it.
  const cancel = vi.spyOn(OneClickAPI, 'close');
  // A partly filled long position. As it loses when the price falls, the market would pass 45,000
  // before it could reach the stop-loss at 44,000.
  const order = transferOrderAPIToUI({
    hm_order_id: '1',
    status: 'open',
    base: 'BTC.PERP',
    quote: 'USDT',
    side: 'BUY',
    mode: 'Limit',
    leverage: '10',
    quote_invest: '100',
    price: '50000',
    qty_long: '0.005',
    limit_order_status: 'PartialFilled',
    maint_price: '45000',
    active_position_avg_price: '50000',
    tp_sl_params: { loss: { mode: 'simple_price', details: [{ value: '44000' }] } },
  });
  render(
    <>
      <PositionCard order={order} isActive={false} />
      <SheetsForTests />
      <OverlayHost />
    </>,
  );
  // 0.005 coins at 50,000 are a quarter of 100 with a leverage of 10.
  expect(screen.getByText('25%')).toBeTruthy();
  // Opens the confirmation. The request must not be sent by this press alone, nor after the user
  // declines.
  await press(/^Cancel the rest,/);
  await press('Keep it');
  expect(cancel).not.toHaveBeenCalled();

  // The stop-loss of 44,000 is beyond the liquidation price of 45,000.
  await userEvent.click(screen.getByText('After liquidation'));
  // Waits for what the tap opens. Both prices are checked, so that the user can compare the
  // stop-loss with the liquidation price.
  expect(await screen.findByText('44,000')).toBeTruthy();
  expect(screen.getAllByText('45,000.00').length).toBeGreaterThan(0);
});
