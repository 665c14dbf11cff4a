/*
 * Tests the sheet that adds money to an open one-click position, and the liquidation price
 * calculated for it. The sheet tests open a position, mock the balance, render the sheet host and
 * then open the sheet through `openAddSheet`, as the app does. The last test calls the calculation
 * directly, without any interface.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import * as requests from '@/futures/oneClick/OneClickAPI';
import { oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import * as money from '@/futures/oneClick/useOneClickBalance';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { liquidationAfterAdding } from '@/futures/screens/open/oneClick/liquidationAfterAdding';
import { openAddSheet } from '@/futures/screens/open/oneClick/openAddSheet';
import { queries } from '@/network/query/queries';
import * as slippage from '@/order/submit/checkSlippage';
import { openPosition, press, startSandboxForEachTest } from './positionActionsForTests';

startSandboxForEachTest();

// 750 of a balance of 1500 is half, so the slider has to announce 50%.
test('the share of the balance follows the typed amount', async () => {
  vi.spyOn(money, 'useOneClickBalance').mockReturnValue('1500');
  const order = await openPosition('BTC.PERP/USDT');
  render(<SheetsForTests />);
  act(() => openAddSheet(order));
  await userEvent.type(await screen.findByRole('textbox', { name: 'Investment' }), '750');
  expect(screen.getByRole('slider').getAttribute('aria-valuetext')).toBe('50%');
});

// Each row holds the title, the settings row to press and the check of the sent limit. Without a
// row to press, the sheet keeps the limit it starts with, which must be a positive number.
test.each([
  ['the recommended or the usual slippage limit', undefined, (sent: unknown) => Number(sent) > 0],
  ['no slippage limit if the user turns it off', /^Slippage/, (sent: unknown) => sent === undefined],
])('adds to a position with %s', async (_, slippageRow, isExpected) => {
  vi.spyOn(money, 'useOneClickBalance').mockReturnValue('1500');
  // Answers the slippage check with a yes at once, so that no warning stands between the tap and
  // the request.
  vi.spyOn(slippage, 'checkSlippageWithWarning').mockReturnValue(of(true));
  const add = vi.spyOn(requests, 'addPosition');
  const order = await openPosition('BTC.PERP/USDT');
  render(<SheetsForTests />);
  act(() => openAddSheet(order));
  await userEvent.type(await screen.findByRole('textbox', { name: 'Investment' }), '50');
  if (slippageRow) {
    await press(slippageRow);
    await userEvent.click(await screen.findByRole('switch'));
    await press('Save');
  }
  const button = await screen.findByRole('button', { name: /^Add 50/ });
  // The button can be disabled at first, and a click on a disabled button would send nothing.
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await userEvent.click(button);
  await waitFor(() => expect(add).toHaveBeenCalled());
  // Checks the request itself, because a limit that is turned off has to be absent there, not
  // zero.
  expect(add.mock.calls[0]?.[0].slippage).toSatisfy(isExpected);
});

test('allows a retry if an earlier attempt may have used the balance', async () => {
  vi.spyOn(money, 'useOneClickBalance').mockReturnValue('0');
  const order = await openPosition('BTC.PERP/USDT');
  render(<SheetsForTests />);
  act(() => openAddSheet(order));
  await userEvent.type(await screen.findByRole('textbox', { name: 'Investment' }), '70');
  const button = await screen.findByRole('button', { name: /^Add 70/ });
  // With a balance of 0, an investment of 70 isn't covered. This also proves that the lost
  // response below is what enables the button.
  expect(button).toHaveProperty('disabled', true);
  // An earlier attempt to add the same amount, whose response was lost.
  const resolveRequest = await simulateLostResponse(oneClickLockKey(order.hm_order_id), '70');
  // The balance is still mocked as 0 here. The lock key of this position and the equal amount of
  // 70 link the typed addition to the earlier attempt.
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await resolveRequest();
});

test('does not call a position safe if the server omits its liquidation price', async () => {
  vi.spyOn(money, 'useOneClickBalance').mockReturnValue('1500');
  // The server sends 0 if it hasn't calculated the price.
  const checkSpy = vi
    .spyOn(requests, 'precheckAddPosition')
    .mockReturnValue(of({ liquidate_price: '0.00000000' }));
  const order = await openPosition('BTC.PERP/USDT');
  render(<SheetsForTests />);
  act(() => openAddSheet(order));
  await userEvent.type(await screen.findByRole('textbox', { name: 'Investment' }), '50');
  // Waits for the mocked answer to be requested. Otherwise the price could be read before the zero
  // had a chance to appear.
  await waitFor(() => expect(checkSpy).toHaveBeenCalled());
  const title = await screen.findByText('Liquidation price after it');
  // The app calculates the price itself instead.
  await waitFor(() =>
    expect(title.parentElement?.parentElement?.textContent).toMatch(/after it\D*\d\d,\d{3}/),
  );
});

// Each run removes one field that the calculation needs. The result has to be `NaN` then, not a
// number that looks like a real price.
test.each(['active_position_avg_price', 'quote_amount'] as const)(
  'the liquidation price after an addition is unknown without %s',
  async (name) => {
    const order = await openPosition('BTC.PERP/USDT');
    const tiers = (await queries.fetch(leverageTiersOf('BTC.PERP/USDT'))).rows;
    // The latest price equals the average entry price, so the market hasn't moved since the
    // opening.
    const market = { added: '50', latest: order.active_position_avg_price, tiers, fee: '0.0005' };
    // Shows that the complete order gives a price, so the `NaN` below comes from the removed field
    // alone.
    expect(Number(liquidationAfterAdding(order, market))).toBeGreaterThan(0);
    expect(liquidationAfterAdding({ ...order, [name]: undefined }, market)).toBe('NaN');
  },
);
