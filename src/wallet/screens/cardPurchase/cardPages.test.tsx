/*
 * Runs the pages for card purchases against a local sandbox, from entering an amount to the result
 * of the payment. The helpers add cards and read orders through the sandbox's HTTP interface, so a
 * test can compare what a page shows with what was really charged. Cards and orders stay in the
 * same account from test to test, so the order of the tests matters: some need an account without
 * cards, others need earlier purchases.
 */
import { act, screen } from '@testing-library/react';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { refreshKycData } from '@/account/kyc/kycSlice';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { createAppLangInfo } from '@/base/texts/createAppLangInfo';
import { LANGUAGE_LOADED } from '@/base/texts/localeData';
import { queries } from '@/network/query/queries';
import { cards } from '@/wallet/cardPurchase/cardService';
import DWHistoryPage from '@/wallet/screens/history/DWHistoryPage';
import { demoAccount } from '../../../../sandbox/core/demoAccount';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import QuickBuyCrypto from './QuickBuyCrypto';
import QuickBuyCryptoChooseCard from './QuickBuyCryptoChooseCard';
import QuickBuyCryptoManageCard from './QuickBuyCryptoManageCard';
import QuickBuyCryptoResult from './QuickBuyCryptoResult';

let sandbox: Sandbox;
/**
 * Sends a POST if there is a body and otherwise a GET, which must not have one:
 * `JSON.stringify(undefined)` returns undefined, so `fetch` gets none. Only the `data` part of the
 * answer is returned.
 */
const request = async (path: string, body?: object) => {
  const response = await fetch(sandbox.origin + path, {
    method: body ? 'POST' : 'GET',
    headers: { authorization: demoAccount.awsToken, 'content-type': 'application/json' },
    body: JSON.stringify(body),
  });
  return (await response.json()).data;
};
/**
 * Asks the sandbox instead of reading the page, so a second charge is noticed even if the page
 * shows only one.
 */
const orders = async () => (await request('/fiatUnionHost/card/orders')).list;

/** Submits the card service's page. */
const submitCard = async (url: string, number: string) => {
  // The address of the card page contains a `pass`, which is sent back together with the card's
  // data.
  const pass = new URL(url).searchParams.get('pass') ?? '';
  await fetch(url, { method: 'POST', body: new URLSearchParams({ pass, number, expiry: '12/30' }) });
};
/**
 * Adds a card without opening any page of the app: requests the address of the card page, and then
 * submits its form directly.
 */
const bindCard = async (number: string) => {
  const { url } = await request('/fiatUnionHost/card/bind', { platform: 'web', name: 'Anna Smith' });
  await submitCard(url, number);
};

beforeAll(async () => {
  sandbox = await startSandbox();
  // Stops the sandbox's clock, so that payments stay pending until a test moves it.
  sandbox.clock.set(sandbox.clock.now(), true);
  // Level 2 of the identity verification is required for card payments.
  await request('/sandbox/wallet/state', { kyc_level: 2 });
});
afterAll(() => sandbox.close());
// The sign-in comes first, as the identity data is that of the signed-in user.
beforeEach(() => {
  signInForTests(sandbox.origin, signedIn);
  refreshKycData({ origin: 'test' });
});

/**
 * Routes for the purchase itself. `Home` is just a text, as these tests need nothing from it.
 */
const pages = {
  Home: () => 'Home',
  QuickBuyCrypto,
  QuickBuyCryptoChooseCard,
  QuickBuyCryptoResult,
};

// 14 is below the minimum of 15, so the amount is rejected before anything else is asked for. For
// 140 USD, the fee is 2.80, and 137.20 / 1.01 = 135.841…, shown as 135.84.
test('checks the amount first, and then shows the missing requirements', async () => {
  const user = await openPageForTests(pages, 'QuickBuyCrypto');
  await screen.findByRole('button', { name: 'Enter an amount' });
  await user.type(screen.getByRole('textbox', { name: 'Amount in USD' }), '14');
  expect(screen.getByRole('alert').textContent).toBe('At least 15 USD');
  await user.type(screen.getByRole('textbox', { name: 'Amount in USD' }), '0');
  // The field now contains 140. That is 140 USD minus the card fee of 2%, at 1.01 USD per USDT.
  expect(await screen.findByText('You get about 135.84 USDT')).toBeTruthy();
  expect(screen.getByText(/^Card fee included: [\d.]+ USD$/)).toBeTruthy();
  await user.click(screen.getByRole('button', { name: 'Choose a card' }));
  expect(await screen.findByRole('button', { name: 'Billing address: Add' })).toBeTruthy();
  // The button stays disabled because the billing address is still missing.
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Continue' }).disabled).toBe(true);
});

test.each([
  ['de', '20,05'],
  ['en', '20.05'],
])('in %s, accepts %s from the keyboard and the on-screen keypad', async (language, keys) => {
  // The language stays loaded after the test. As the row for `en` is the last one, the tests below
  // find English texts again.
  dispatch(LANGUAGE_LOADED, await createAppLangInfo(language));
  const user = await openPageForTests(pages, 'QuickBuyCrypto');
  const field = await screen.findByRole<HTMLInputElement>('textbox', { name: /USD/ });
  const byKeyboard = () => user.type(field, keys);
  const byKeypad = async () => {
    // Each character is the name of a key, including the decimal separator, which is a comma in
    // German.
    for (const name of keys) await user.click(screen.getByRole('button', { name }));
  };
  // Both ways of typing start with an empty field and must give the same text. 20.05 less 2% is
  // 19.649, and divided by 1.01 that is about 19.45, so the quantity begins with 19.
  for (const type of [byKeyboard, byKeypad]) {
    await user.clear(field);
    await type();
    expect(field.value).toBe(keys);
    // After the difference in price and the card fee.
    expect(await screen.findByText(/\b19[.,]\d+ USDT/)).toBeTruthy();
  }
});

test('lists the coins in the open selection once they are loaded', async () => {
  // Delays the coins by a second, so that the selection opens before they have arrived.
  await sandbox.simulate('faults', {
    path: '/walletApiHost/get_coins',
    kind: 'lateAnswer',
    delay: 1000,
    times: 1,
  });
  const user = await openPageForTests(pages, 'QuickBuyCrypto');
  await user.click(await screen.findByRole('button', { name: 'You buy: USDT' }));
  // Checked while the coins are still on their way, when an empty list must not look like a search
  // without results.
  expect(screen.queryByText('Nothing found')).toBeNull();
  await screen.findByRole('radio', { name: /BTC/ }, { timeout: 5000 });
});

test('keeps the thousands of a pasted amount', async () => {
  const user = await openPageForTests(pages, 'QuickBuyCrypto');
  await screen.findByRole('button', { name: 'Enter an amount' });
  await user.click(screen.getByRole('button', { name: /Enter the amount in USDT/ }));
  await user.click(screen.getByRole('textbox', { name: 'Amount in USDT' }));
  await user.paste('1,000');
  // 1,000 USDT cost 1,010 USD, and 1,010 / 0.98 is about 1,030.61 with the fee. If the comma were
  // read as a decimal separator, the result would be close to 1 USD.
  expect(await screen.findByText(/^You pay about 1,\d{3}/)).toBeTruthy();
});

const openPayment = async () => {
  // Takes the last card of the list, which the tests expect to be the one they have just added.
  // Without cards this is undefined, and the page opens without a preselected card.
  const selectedCardId = (await request('/fiatUnionHost/card/list')).list.at(-1)?.card_id;
  return openPageForTests(pages, 'QuickBuyCryptoChooseCard', {
    amount: '100',
    currency: 'USD',
    targetCurrency: 'USDT',
    selectedCardId,
  });
};

// Must run before the tests below, which add cards to the same account.
test('shows the resulting quantity to users without a card', async () => {
  await openPayment();
  // 100 USD minus the card fee of 2%, at 1.01 USD per USDT.
  await screen.findByText('97.02 USDT');
  expect(screen.getByRole('button', { name: 'Add a card' })).toBeTruthy();
});

test.each([
  ['4242 4242 4242 4242', 'The coins are yours'],
  // In the sandbox, payments with a number that ends in 0002 fail.
  ['4242 4242 4242 0002', 'The payment did not go through'],
])('charges the card %s once after a double tap: %s', async (number, outcome) => {
  await bindCard(number);
  // Earlier tests leave their orders in the account, so only the difference counts.
  const before = (await orders()).length;
  const user = await openPayment();
  // The button is disabled until price and fee are loaded, so the test waits for the quantity
  // before it taps.
  await screen.findByText('97.02 USDT');
  await user.dblClick(screen.getByRole('button', { name: 'Pay 100.00 USD' }));
  await screen.findByText('The payment is being processed');
  // The clock stands still, so the payment is still pending here, and a second order from the
  // double tap would be visible.
  expect(await orders()).toHaveLength(before + 1);
  // The sandbox completes a payment after 10 seconds.
  await act(async () => sandbox.clock.set(sandbox.clock.now() + 10_000));
  expect(await screen.findByText(outcome)).toBeTruthy();
});

test('finds a payment after a lost response, which was charged once', async () => {
  await bindCard('4242 4242 4242 4242');
  const before = (await orders()).length;
  const user = await openPayment();
  await screen.findByText('97.02 USDT');
  // Set right before the tap, as it applies to a single request. The helper `orders` uses the same
  // path, and calling it in between could use up the fault.
  await request('/sandbox/faults', { path: '/fiatUnionHost/card/orders', kind: 'lostResponse', times: 1 });
  await user.click(screen.getByRole('button', { name: 'Pay 100.00 USD' }));
  expect(await screen.findByText('The payment is being processed')).toBeTruthy();
  // The page has found the existing order after the lost response instead of paying a second time.
  expect(await orders()).toHaveLength(before + 1);
});

test('lists purchases among the deposits', async () => {
  // The rows come from purchases of the tests above, at least one of which must have succeeded for
  // the last step.
  const user = await openPageForTests(
    { Home: () => 'Home', DWHistoryPage, QuickBuyCryptoResult },
    'DWHistoryPage',
  );
  expect(await screen.findAllByText(/^Bought by card · /)).toHaveLength((await orders()).length);
  const [completed] = screen.getAllByText('+97.02 USDT');
  await user.click(completed as HTMLElement);
  expect(await screen.findByText('The coins are yours')).toBeTruthy();
});

test('notices a new card although the list of cards had failed to load', async () => {
  const names = { firstname: 'Anna', lastname: 'Smith' };
  const home = { country: 'DEU', city: 'Berlin', address: 'Weg 1', postal_code: '10115' };
  // With a saved address, the form for the billing address is already complete, and the test can
  // continue right away.
  await request('/fiatUnionHost/card/address', { ...names, ...home });
  // Removes the loaded cards, as the page could otherwise show them without a request, and the
  // fault below would have no effect.
  await queries.drop(cards.key);
  await request('/sandbox/faults', { path: '/fiatUnionHost/card/list', kind: 'errorCode', times: 1 });
  const user = await openPageForTests(
    { Home: () => 'Home', QuickBuyCryptoManageCard, webview: () => 'The card service' },
    'QuickBuyCryptoManageCard',
  );
  await screen.findByRole('button', { name: 'Try again' });
  await user.click(screen.getByRole('button', { name: 'Add a card' }));
  await user.click(await screen.findByRole('button', { name: 'Continue' }));
  await screen.findByText('The card service');
  // The card page is only a text in this test. Its real address is in the parameters of the route,
  // so the test takes it from there and submits the form itself.
  const params: { url?: string } = navigationContainerRef.getCurrentRoute()?.params ?? {};
  await submitCard(params.url ?? '', '5555 5555 5555 4444');
  // The card was added outside of the app's pages, so the app has to find it by asking again,
  // which may take longer than the default timeout of one second.
  expect(await screen.findByText('Your card is added', {}, { timeout: 5000 })).toBeTruthy();
});
