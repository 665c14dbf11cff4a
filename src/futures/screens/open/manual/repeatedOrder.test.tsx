/*
 * Drives the order form through a complete market order with a stop-loss, from typing to the
 * message about the fill. One test compares the fields that remain afterwards with the reset
 * preference off and on. The other withholds both the answer to the order and the search for it,
 * then lets the search succeed. Preferences and sheets are held outside the rendered page, so
 * hooks set them before and after each test.
 */
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import * as requests from '@/futures/requests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { loseNextResponseForTests, noResponse, trackLostOrdersForTests } from './lostResponsesForTests';
import { OrderForm } from './OrderForm';

const symbol = pairForTests('BTC.PERP/USDT', { amount: 6, precision: 2, precisionCost: 2 });

shareExchangeForTests({ isEnableManualAccount: true });
// A market order needs no price, so the tests only type an amount and a stop-loss.
beforeEach(() => SetAppPreferences('orderType', 'market'));
// Both tests click the take-profit / stop-loss checkbox to show its field, so it has to start
// unticked each time.
afterEach(() => {
  SetAppPreferences('createdOrderResetAmount', false);
  SetAppPreferences('tpslSwitch', false);
  discardSheets();
});

test.each([
  ['stay in the form', false, ['300', '20000']],
  // Undefined: the field of the stop-loss is hidden again.
  ['leave the form', true, ['', undefined]],
])('after an order, amount and stop-loss both %s', async (_, isReset, expected) => {
  SetAppPreferences('createdOrderResetAmount', isReset);
  const pages = { Home: () => 'Home', Form: () => <OrderForm symbol={symbol} /> };
  const user = await openPageForTests(pages, 'Form');
  const amount = await screen.findByRole('textbox', { name: /^Amount/ });
  await user.type(amount, '300');
  await user.click(screen.getByRole('checkbox', { name: 'Take-profit / stop-loss' }));
  await user.type(await screen.findByRole('textbox', { name: 'Stop-loss' }), '20000');
  const button = await screen.findByRole('button', { name: 'Buy / long' });
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await user.click(button);
  const sheet = await screen.findByRole('dialog', { name: 'Buy / long' });
  await user.click(within(sheet).getByRole('button', { name: 'Buy for 300 USDT' }));
  await screen.findByText(/^Bought 0\.\d+ BTC$/);
  // `queryByRole` returns null for a hidden field instead of throwing, which gives `undefined`
  // here. An empty string means that the field is still shown, but cleared.
  const valueOf = (name: string | RegExp) => screen.queryByRole<HTMLInputElement>('textbox', { name })?.value;
  await waitFor(() => expect([valueOf(/^Amount/), valueOf('Stop-loss')]).toEqual(expected));
});

test('the notice about an unanswered order with a stop-loss is replaced once the order is found', async () => {
  trackLostOrdersForTests();
  const pages = { Home: () => 'Home', Form: () => <OrderForm symbol={symbol} /> };
  const user = await openPageForTests(pages, 'Form');
  await user.type(await screen.findByRole('textbox', { name: /^Amount/ }), '310');
  await user.click(screen.getByRole('checkbox', { name: 'Take-profit / stop-loss' }));
  await user.type(await screen.findByRole('textbox', { name: 'Stop-loss' }), '20000');
  const button = await screen.findByRole('button', { name: 'Buy / long' });
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await user.click(button);
  const confirmButton = await screen.findByRole('button', { name: 'Buy for 310 USDT' });
  loseNextResponseForTests();
  // Until `search` is restored, the app can't find the order.
  const { queryFutures } = requests;
  // The original function is taken out before the spy replaces it: calling `requests.queryFutures`
  // in the mock would call the mock again. Paths outside `/orders/` are still answered.
  const search = vi
    .spyOn(requests, 'queryFutures')
    .mockImplementation((path, ...query) =>
      path.startsWith('/orders/') ? noResponse : queryFutures(path, ...query),
    );
  // Faked only now, as the steps of `user` wait on timers themselves. For the same reason, the
  // click below uses `fireEvent`.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  fireEvent.click(confirmButton);
  const isNoticeOpen = () => screen.queryByText(/^No answer arrived yet/) !== null;
  // Each attempt moves the faked clock on by 500 ms inside `act`, so that React has rendered the
  // result before the expectation runs.
  const waitForNotice = (isOpen: boolean) =>
    vi.waitFor(async () => {
      await act(() => vi.advanceTimersByTimeAsync(500));
      expect(isNoticeOpen()).toBe(isOpen);
    });
  await waitForNotice(true);
  search.mockRestore();
  await waitForNotice(false);
  // Doesn't wait: the result has to be on screen by the time the notice is gone.
  expect(screen.getByText(/^Bought 0\.\d+ BTC/)).toBeTruthy();
  vi.useRealTimers();
});
