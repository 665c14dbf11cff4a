/*
 * Takes limit orders through the whole spot form, from typing to the outcome, against a simulated
 * exchange. Most tests start with `fillForm`, whose price far below the market keeps the order
 * open, so it can be found among the open orders afterwards. Those lists are compared with a
 * snapshot taken before, so orders that were already open don't matter. Other tests lose or hold
 * back a response to check what the form does in the meantime.
 */
import { screen, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { isBusy } from '@/change/busy';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { spotPairForTests as symbol } from '@/market/catalogue/pairForTests';
import { holdResponse } from '@/network/request/holdResponseForTests';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { spotFormLockKey } from '@/spot/orders/createSpotOrder';
import { _convertOrderObservable } from '@/spot/orders/orderRequests';
import { dedupeKeyOf } from './orderChecks';
import { findConfirmation, findPriceField, openSpotForm } from './spotFormForTests';

const { simulate } = shareExchangeForTests();
beforeEach(() => SetAppPreferences('spotOrderType', 'LIMIT'));
// A sheet left open by one test could otherwise be taken for the confirmation of the next.
afterEach(discardSheets);

const openOrders = () => firstValueFrom(_convertOrderObservable({ base: 'BTC', quote: 'USDT' }, true));

/** Fills in an order to buy far below the market. */
const fillForm = async (amount: string) => {
  const user = await openSpotForm();
  // Waits for the market price, so that 40000 replaces a loaded value instead of competing with
  // the first load.
  const price = await findPriceField();
  await user.clear(price);
  await user.type(price, '40000');
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), amount);
  // The balance has loaded.
  await screen.findByText(/^\d[\d,.]* USDT$/);
  return { user, price, button: screen.getByRole('button', { name: 'Buy' }) };
};

test('places one order as confirmed after double taps, with the amount rounded down to 6 decimals', async () => {
  const before = await openOrders();
  const { user, button } = await fillForm('0.0123456');
  await user.dblClick(button);
  // Finding a dialog by its role fails if several match, so a second sheet from the double click
  // would be noticed.
  const { sheet, confirmButton } = await findConfirmation();
  expect(sheet.textContent).toContain('40,000.00 USDT');
  expect(sheet.textContent).toContain('0.012345 BTC');
  await user.dblClick(confirmButton);
  await screen.findByText('Order placed');
  const placed = (await openOrders()).filter(({ id }) => before.every((old) => old.id !== id));
  // The array has to match in length too: a second order from the double click on the confirmation
  // would fail here.
  expect(placed).toMatchObject([{ exchangeCustomOrder: { side: 'buy', price: 40_000, amount: 0.012345 } }]);
});

test.each([
  ['5', /^Not enough USDT available$/],
  // The amount is below the minimum.
  ['0.00001', /^The amount[^:]*$/],
])('rejects an order for %s BTC with an explanation', async (amount, words) => {
  const before = await openOrders();
  const { user, button } = await fillForm(amount);
  await user.click(button);
  await screen.findByText(words);
  expect(await openOrders()).toHaveLength(before.length);
});

test('hides the balance warning if an unanswered order with the same values may have used the balance', async () => {
  const { user } = await fillForm('5');
  const balanceWarning = /^Not enough USDT available$/;
  await screen.findByText(balanceWarning);
  // Has the same pair, side, price and amount as the form, so `dedupeKeyOf` can recognize the
  // form's order as this one.
  const unansweredOrder = { symbol, side: 'BUY', orderType: 'LIMIT', price: '40000', amount: '5' } as const;
  const resolveRequest = await simulateLostResponse(
    spotFormLockKey(symbol.symbol),
    dedupeKeyOf(unansweredOrder),
  );
  await waitFor(() => expect(screen.queryByText(balanceWarning)).toBeNull());
  // 50 BTC are another order than the unanswered one.
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '0');
  await screen.findByText(balanceWarning);
  // Turns 50 back into 5, which matches the unanswered order again.
  await user.keyboard('{Backspace}');
  await waitFor(() => expect(screen.queryByText(balanceWarning)).toBeNull());
  // Once the outcome is known, the lost request no longer explains a missing balance, so the
  // warning returns.
  await resolveRequest();
  await screen.findByText(balanceWarning);
});

test('finds an order after a lost response instead of sending it again', async () => {
  const before = await openOrders();
  const { user, button } = await fillForm('0.01');
  // Spot orders are sent to the same address as manual futures orders.
  await simulate('faults', { path: '/futureApiHostV2/apis/fapi/v2/order', kind: 'lostResponse', times: 1 });
  await user.click(button);
  await user.click((await findConfirmation()).confirmButton);
  await screen.findByText('Order placed');
  // One more order means that the first request arrived and was found. Two more would mean that it
  // was sent again.
  expect(await openOrders()).toHaveLength(before.length + 1);
});

test('keeps an amount that is typed while the previous order is being sent', async () => {
  const { user, button } = await fillForm('0.01');
  // Has to be set up before the order is confirmed, or the response could arrive before the new
  // amount is typed.
  const releaseResponse = holdResponse('/apis/fapi/v2/order');
  await user.click(button);
  await user.click((await findConfirmation()).confirmButton);
  const amount = screen.getByRole('textbox', { name: /^Amount/ });
  await user.clear(amount);
  await user.type(amount, '0.02');
  // Proves that the order was still under way while 0.02 was typed.
  expect(isBusy(spotFormLockKey(symbol.symbol))).toBe(true);
  releaseResponse();
  await waitFor(() => expect(isBusy(spotFormLockKey(symbol.symbol))).toBe(false));
  // Clearing the form after the accepted order must spare the newer amount.
  expect(amount).toHaveProperty('value', '0.02');
});

test('asks whether a limit order may trade at once, and then confirms it without a reserved amount', async () => {
  const user = await openSpotForm();
  const price = await findPriceField();
  // Slightly above the best offer, so that the order is filled at once.
  const typedPrice = Number(price.getAttribute('value')?.replace(',', '')) * 1.002;
  await user.clear(price);
  await user.type(price, typedPrice.toFixed(2));
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '0.01');
  await user.click(screen.getByRole('button', { name: 'Buy' }));
  // This question comes from the checks, which run before the confirmation, so the two dialogs
  // appear one after the other.
  await screen.findByRole('dialog', { name: 'This order can trade at once' });
  await user.click(screen.getByRole('button', { name: 'Buy now' }));
  const { sheet, confirmButton } = await findConfirmation();
  // Only an order that waits for its price reserves an amount.
  expect(sheet.textContent).not.toContain('Reserved');
  await user.click(confirmButton);
  await screen.findByText(/^Bought 0\.01 BTC$/);
});
