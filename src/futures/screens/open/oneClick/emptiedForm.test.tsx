/*
 * Operates the whole one-click form as a user would, and checks what it keeps, clears or displays
 * around an order. The tests enter an investment, wait until the last "Long" button is enabled,
 * and tap it. Whether a confirmation follows depends on the `tradeOrder` preference, which some
 * tests turn off and `afterEach` turns on again.
 */
import { act, screen, waitFor, within } from '@testing-library/react';
import { firstValueFrom, of, throwError } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import * as slippage from '@/order/submit/checkSlippage';
import { OneClickForm } from './OneClickForm';

const symbol = pairForTests('BTC.PERP/USDT', { amount: 6, precision: 2, precisionCost: 2 });

shareExchangeForTests({ isEnableManualAccount: true });
// Preferences and sheets outlast a test. A sheet left open, such as the confirmation of the last
// test, could add its own buttons to the queries of the next one.
afterEach(() => {
  SetAppPreferences('createdOrderResetAmount', false);
  SetAppPreferences('tradeOrder', true);
  act(discardSheets);
});

test('restores the slippage limit if the user accepts a one-click order instead of one with high slippage', async () => {
  // The user chooses the recommended order type, so that the order isn't sent.
  const check = vi.spyOn(slippage, 'checkSlippageWithWarning').mockImplementation(({ onRecommendAction }) =>
    of({
      about: 'slippage',
      // Simulates the user's answer: the callback switches to the recommended order type, then
      // `false` stops the current order.
      ask: () => {
        onRecommendAction?.('oneClick');
        return of(false);
      },
    }),
  );
  const pages = { Home: () => 'Home', Form: () => <OneClickForm symbol={symbol} /> };
  const user = await openPageForTests(pages, 'Form');
  // Searches again on each call, so that the text is the current one.
  const slippageRow = () => screen.getByRole('button', { name: /slippage/i });
  // The user turns off the slippage limit.
  await user.click(slippageRow());
  await user.click(await screen.findByRole('switch'));
  await user.click(screen.getByRole('button', { name: 'Save' }));
  // The row shows a percentage only while there is a limit. Without this step, the final check for
  // "%" could pass although the limit had never been turned off.
  await waitFor(() => expect(slippageRow().textContent).not.toMatch(/%/));
  await user.type(await screen.findByRole('textbox', { name: /^Investment/ }), '100');
  const [button] = screen.getAllByRole('button', { name: 'Long' }).toReversed();
  if (!button) throw new Error('There is no button');
  // A click on a disabled button does nothing, so the test waits until the form can be submitted.
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await user.click(button);
  await waitFor(() => expect(slippageRow().textContent).toMatch(/%/));
  // The following tests send orders and need the real slippage check.
  check.mockRestore();
});

// `createdOrderResetAmount` decides both results: `false` keeps 100 and 5%, `true` leaves an empty
// field and "Not set".
test.each([
  ['stay in the form', false, '100', /5%/],
  ['leave the form', true, '', /Not set/],
])('after opening a position, its investment and stop-loss both %s', async (_, isReset, money, stop) => {
  SetAppPreferences('createdOrderResetAmount', isReset);
  // Orders are sent without a confirmation.
  SetAppPreferences('tradeOrder', false);
  // The exchange may already have active orders, so the test expects one more than before instead
  // of a fixed number.
  const before = (await firstValueFrom(OneClickAPI.getActiveOrders())).length;
  const pages = { Home: () => 'Home', Form: () => <OneClickForm symbol={symbol} /> };
  const user = await openPageForTests(pages, 'Form');
  const investmentField = await screen.findByRole('textbox', { name: /^Investment/ });
  // Typing appends to the existing text. Without clearing, a prefilled amount would be combined
  // with 100.
  await user.clear(investmentField);
  await user.type(investmentField, '100');
  const exits = () => screen.getByRole('button', { name: /^Profit \/ stop/ });
  await user.click(exits());
  // The form may contain the same texts as the sheet, so the next queries are limited to the
  // sheet.
  const sheet = await screen.findByRole('dialog');
  await user.click(await within(sheet).findByText('5%'));
  const setButton = within(sheet).getByRole('button', { name: 'Set' });
  await waitFor(() => expect(setButton).toHaveProperty('disabled', false));
  await user.click(setButton);
  // Makes sure that the stop-loss has reached the form before the order is sent. Otherwise, "Not
  // set" could pass without any reset.
  await waitFor(() => expect(exits().textContent).toMatch(/5%/));

  // The last "Long" button sends the order.
  const button = screen.getAllByRole('button', { name: 'Long' }).at(-1) ?? sheet;
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await user.click(button);
  await waitFor(async () =>
    expect(await firstValueFrom(OneClickAPI.getActiveOrders())).toHaveLength(before + 1),
  );
  // Uses the element found at the start, so the field has to be emptied in place and not replaced
  // by a new one.
  await waitFor(() => expect(investmentField).toHaveProperty('value', money));
  // Read without waiting: once the investment has its final value, the stop-loss must have it too.
  expect(exits().textContent).toMatch(stop);
});

test('clears the form after an unknown outcome, so that a second tap opens nothing', async () => {
  // Keeps the real function, because the mock below calls it. Calling `globalThis.setInterval`
  // there would call the mock again without end.
  const { setInterval } = globalThis;
  // The last of three searches for the position starts after 8.5 seconds. This shortens its RxJS timer, which uses `setInterval`.
  vi.spyOn(globalThis, 'setInterval').mockImplementation((run, time) =>
    setInterval(run, time === 8500 ? 100 : time),
  );
  // The order fails without telling whether it was accepted, and the search below finds no
  // position. The outcome therefore stays unknown.
  vi.spyOn(OneClickAPI, 'createOrder').mockReturnValue(throwError(() => ({ code: -1, isUnknown: true })));
  vi.spyOn(OneClickAPI, 'findOrder').mockReturnValue(of(undefined));
  // Orders are sent without a confirmation.
  SetAppPreferences('tradeOrder', false);
  const pages = { Home: () => 'Home', Form: () => <OneClickForm symbol={symbol} /> };
  const user = await openPageForTests(pages, 'Form');
  const investmentField = await screen.findByRole('textbox', { name: /^Investment/ });
  await user.clear(investmentField);
  await user.type(investmentField, '100');
  const [button] = screen.getAllByRole('button', { name: 'Long' }).toReversed();
  if (!button) throw new Error('There is no button');
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await user.click(button);
  // The usual time limit of `waitFor` is one second, which is why the timer of 8.5 seconds is
  // shortened to 0.1. Other timers keep their time.
  await waitFor(() => expect(investmentField).toHaveProperty('value', ''));
});

test('the confirmation button includes the extra margin', async () => {
  const pages = { Home: () => 'Home', Form: () => <OneClickForm symbol={symbol} /> };
  const user = await openPageForTests(pages, 'Form');
  const investmentField = await screen.findByRole('textbox', { name: /^Investment/ });
  await user.clear(investmentField);
  await user.type(investmentField, '100');
  // The field for the extra margin is awaited, since it appears only after this checkbox is
  // ticked.
  await user.click(screen.getByRole('checkbox', { name: 'Extra margin' }));
  await user.type(await screen.findByRole('textbox', { name: /^Extra margin/ }), '50');
  const button = screen.getAllByRole('button', { name: 'Long' }).at(-1) ?? investmentField;
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await user.click(button);
  // The button shows the sum of both amounts: 100 + 50 = 150.
  expect(await screen.findByRole('button', { name: 'Long · 150 USDT' })).toBeTruthy();
});
