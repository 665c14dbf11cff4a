/*
 * Drives the order form against a sandbox that is started anew for each test. `fillForm` types an
 * order and hands back the button and a way to reach the confirmation sheet. The tests then tap
 * through and compare the outcome with the active orders that the sandbox reports, not just with
 * the page.
 */
import { screen, waitFor, within } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { loseSheets } from '@/component/sheet/appSheet';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SetAppPreferences } from '@/trade_api/choices/appPreferences';
import type { Data } from '@/trade_api/orders/fields';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { askFutures } from '../../account/requests';
import { OrderForm } from './OrderForm';

/**
 * The typed order fits these limits: 400 spent at a price of 40000 is 400 / 40000 = 0.01 BTC,
 * between 0.0001 and 10.
 */
const symbol = pairForTests('BTC.PERP/USDT', {
  amount: 6,
  precision: 2,
  precisionCost: 2,
  limit: { spending: { min: '5', max: '100000' }, amount: { min: '0.0001', max: '10' } },
});

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  // Needs the origin of the running sandbox, so the start has to be awaited first.
  signInForTests(sandbox.origin, signedIn, { isEnableManualAccount: true });
  SetAppPreferences('orderType', 'limit');
});
afterEach(() => {
  loseSheets();
  // Returning the promise makes the test runner wait for the sandbox to close before it goes on.
  return sandbox.close();
});

const openOrders = async () =>
  (await firstValueFrom(askFutures<{ orders: Data[] }>('/orders/active'))).orders;

/** The form with an order to buy far below the market. */
const fillForm = async () => {
  const pages = { Home: () => 'Home', Form: () => <OrderForm symbol={symbol} /> };
  const user = await openPageForTests(pages, 'Form');
  const price = await screen.findByRole('textbox', { name: 'Price' });
  // The field gets a price without the user's doing. Typing before it is there could mix it with
  // the 40000 or replace that.
  await waitFor(() => expect(price).toHaveProperty('value', expect.stringMatching(/\d/)));
  await user.clear(price);
  await user.type(price, '40000');
  await user.type(screen.getByRole('textbox', { name: 'Amount' }), '400');
  const button = screen.getByRole('button', { name: 'Buy / long' });
  await waitFor(() => expect(button.ariaBusy).not.toBe('true'));
  // A function, because the sheet exists only after the button was tapped.
  const confirm = async () => {
    const sheet = await screen.findByRole('dialog', { name: 'Buy / long' });
    return { sheet, yes: within(sheet).getByRole('button', { name: 'Confirm' }) };
  };
  return { user, button, confirm };
};

test('two quick taps make one order, which is what the sheet said', async () => {
  const { user, button, confirm } = await fillForm();
  // `findByRole` fails if several dialogs match, so the next step also shows that two taps opened
  // just one sheet.
  await user.dblClick(button);
  const { sheet, yes } = await confirm();
  expect(sheet.textContent).toContain('40,000');
  expect(sheet.textContent).toContain('0.01 BTC');
  await user.dblClick(yes);
  await screen.findByText('Order placed');
  // `toMatchObject` compares the length of arrays as well, so a second order would fail here.
  expect(await openOrders()).toMatchObject([{ side: 'BUY', price: '40000', amount: '0.01' }]);
});

test('a leverage that was changed on another device meanwhile stops the order', async () => {
  const { user, button, confirm } = await fillForm();
  await user.click(button);
  const { yes } = await confirm();
  // Goes straight to the sandbox while the sheet is open, so what the sheet was built from is
  // outdated when the user confirms.
  await sandbox.turn('futures/leverage', { symbol: symbol.symbol, leverage: 20 });
  await user.click(yes);
  // In words alone: the check has no code for support.
  await screen.findByText(/^Something changed while you were looking[^:]*: the order was not sent[^:]*$/);
  expect(await openOrders()).toEqual([]);
});
