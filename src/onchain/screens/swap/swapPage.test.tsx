/*
 * Drives the swap page, and in the last test the quick sale in a token's footer, through the
 * buttons and texts that a user sees. A small fake server answers the requests from variables that
 * are read anew for each response, so a test can change approval, outage or quote. What the user
 * would confirm is read from the arguments of `runOperation`, which is mocked, and its mocked
 * result decides how the page goes on. Two tests start with a swap whose response was lost, which
 * relaxes the page's usual checks of balance and approval.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, type MockInstance, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { operationLockKey, swapDedupeKeyOf } from '@/onchain/operations/operationKinds';
import { ETH_ADDRESS, toToken, WALLET_FIXED_TOKEN_LIST } from '@/onchain/records/tokens';
import * as operations from '@/onchain/screens/operations/runOperation';
import { QuickSwapFooter } from './QuickSwapFooter';
import WalletAccountSwapPage from './WalletAccountSwapPage';

const usdt = WALLET_FIXED_TOKEN_LIST[1] ?? '';
const router = `0x${'5a'.repeat(20)}`;
const tokens = [
  { token_address: ETH_ADDRESS, symbol: 'ETH', decimals: 18, price: '3000' },
  { token_address: usdt, symbol: 'USDT', decimals: 6, price: '1' },
];
const fees = { base_fee: '1000000000', priority_fee: '1000000000' };

/**
 * Named like the field of the response, so it can be inserted there as it is.
 */
let approve_status: string;
/** The server rejects quotes, as the ETH balance is too low for amount and fee. */
let isQuoteRejected: boolean;
/**
 * While this is set, every request fails, including the quote, whatever the other variables say.
 */
let isDown: boolean;
/** Replaces the request's fields in the quote. */
let quoteFields: object | undefined;
let run: MockInstance<typeof operations.runOperation>;
// Tests change these variables, so each test starts again from a working server and a token that
// isn't approved yet.
beforeEach(() => {
  approve_status = 'unapproved';
  isQuoteRejected = false;
  isDown = false;
  quoteFields = undefined;
  // By default, the user cancels the confirmation.
  run = vi.spyOn(operations, 'runOperation').mockResolvedValue({ status: 'stopped', done: 0 });
  setDependenciesForTests('http://localhost');
  const apiKey = { key_id: '1', exchange: 'velkor', alias: '' };
  dispatch(AccountAction.signIn, { userId: '1', isInitialized: true, accounts: [], apiKey });
  // The keys are the last part of the URL. The values are functions, as some answers depend on the
  // request, and others on variables that tests set after this setup.
  const responses: Record<string, (data: Record<string, unknown>) => object> = {
    token_prices: () => ({ tokens: tokens.map(({ token_address, price }) => ({ token_address, price })) }),
    token_info: (requestData) =>
      tokens.find(({ token_address }) => token_address === requestData.token_address) ?? {},
    token_balance: () => ({ balance: '2' }),
    gas_price: () => ({ eth_usd_price: '3000', options: [{ type: 'medium', ...fees, wait_seconds: 12 }] }),
    recommend_slippage: () => ({ slippage: '0.5' }),
    token_security: () => ({ is_honeypot: false, is_open_source: true, is_liquidity_sufficient: true }),
    approve_status: () => ({ approve_status, contract_address: router, allowance: '0' }),
    simulate_approve: () => ({ gas_limit: '46000' }),
    // The quote repeats the request's fields, unless `quoteFields` takes their place. The fixed
    // fields come last, so they win over fields of the same name.
    swap_route: (requestData) => ({
      ...(quoteFields ?? requestData),
      out_amount: '1500',
      min_out_amount: '1400',
      gas_limit: '150000',
      contract_address: router,
    }),
  };
  // Serves GET and POST alike. A request without an entry above gets an empty object instead of an
  // error, so the page would find its fields missing.
  const respond = ({ url, data }: { url: string; data?: unknown }) => {
    const name = url.split('/').pop() ?? '';
    if (isDown) return throwError(() => ({ code: 1, message: 'down' }));
    // Only the quote fails here. Balance, gas price and approval still arrive, so the page has to
    // manage without a quote but with all other data.
    if (name === 'swap_route' && isQuoteRejected) return throwError(() => ({ code: 40011200 }));
    return of(responses[name]?.((data ?? {}) as Record<string, unknown>) ?? {}) as never;
  };
  vi.spyOn(Network, 'get').mockImplementation(respond);
  vi.spyOn(Network, 'post').mockImplementation(respond);
});
// The store outlives a single test, so the user is signed out again. Restoring the spies gives the
// next test fresh call counts, which the checks for exactly one call rely on.
afterEach(() => {
  dispatch(AccountAction.signOut);
  vi.restoreAllMocks();
});

const open = () => openPageForTests({ Home: () => 'Home', WalletAccountSwapPage }, 'WalletAccountSwapPage');
/**
 * Waits for the field and looks it up again on each call. Some tests await it only to be sure that
 * the page is shown, as the `getByRole` that follows doesn't wait.
 */
const amountField = () => screen.findByRole('textbox', { name: 'Amount to pay' });

test('sends the displayed quote', async () => {
  const user = await open();
  // The page completes ".5" to "0.5", which is why the button's name has the leading zero.
  await user.type(await amountField(), '.5');
  await user.click(await screen.findByRole('button', { name: 'Swap 0.5 ETH for USDT' }));
  expect(run).toHaveBeenCalledExactlyOnceWith(
    'swap',
    expect.objectContaining({
      in_token: expect.objectContaining({ token_address: ETH_ADDRESS }),
      quote: expect.objectContaining({
        // 0.5 ETH in its smallest unit.
        in_amount: `5${'0'.repeat(17)}`,
        out_token: usdt,
        min_out_amount: '1400',
        slippage: '0.5',
      }),
      // 2 gwei for each of 150,000 units of gas.
      fees: { type: 'medium', ...fees, gas_limit: '150000', fee: '0.0003' },
      // The user has kept the recommended slippage.
      is_auto: true,
    }),
    expect.anything(),
  );
});

test('clears the amount after a swap that may have been sent', async () => {
  const user = await open();
  await user.type(await amountField(), '.5');
  const press = async () => user.click(await screen.findByRole('button', { name: 'Swap 0.5 ETH for USDT' }));
  // Without confirmation, nothing was sent.
  await press();
  expect(await amountField()).toHaveProperty('value', '0.5');
  // Applies to the next call only. With this status the swap may have gone out, so an amount left
  // in the field would put a second swap one tap away.
  run.mockResolvedValueOnce({ status: 'unknown', done: 0 });
  await press();
  await waitFor(async () => expect(await amountField()).toHaveProperty('value', ''));
});

test("accepts a quote without the request's fields, and with another slippage", async () => {
  // This replaces the repeated request, so the response has neither tokens nor amount. The tokens
  // expected below can only come from what the page asked for.
  quoteFields = { slippage: '3' };
  const user = await open();
  await user.type(await amountField(), '.5');
  await user.click(await screen.findByRole('button', { name: 'Swap 0.5 ETH for USDT' }));
  // 1500 minus the slippage of 0.5%, rounded down. The quote's own minimum is for a slippage of 3%.
  const quote = { in_token: ETH_ADDRESS, out_token: usdt, slippage: '0.5', min_out_amount: '1492' };
  expect(run).toHaveBeenCalledExactlyOnceWith(
    'swap',
    expect.objectContaining({ quote: expect.objectContaining(quote) }),
    expect.anything(),
  );
});

test('reloads all missing data with one tap after errors', async () => {
  // Set before the page opens, so that its first requests fail, and unset before the tap, so that
  // the same requests can succeed.
  isDown = true;
  const user = await open();
  const again = await screen.findByRole('button', { name: 'Try again' });
  isDown = false;
  await user.click(again);
  await user.type(await amountField(), '.5');
  // Finding the button isn't enough, as it can have this name while it is disabled. It has to be
  // enabled after the single tap.
  expect(await screen.findByRole('button', { name: 'Swap 0.5 ETH for USDT' })).toHaveProperty(
    'disabled',
    false,
  );
});

test('approves the token for this amount before the swap', async () => {
  const user = await open();
  await amountField();
  await user.click(screen.getByRole('button', { name: 'Switch the two tokens' }));
  // A click on a disabled button would do nothing, so the test waits until the share can be
  // chosen.
  await waitFor(() => expect(screen.getByRole('button', { name: '50%' })).toHaveProperty('disabled', false));
  await user.click(screen.getByRole('button', { name: '50%' }));
  await user.click(await screen.findByRole('button', { name: 'Allow USDT' }));
  expect(run).toHaveBeenCalledExactlyOnceWith(
    'approve',
    // 50% of the 2 USDT, in units.
    expect.objectContaining({ spender_address: router, amount: '1000000' }),
    expect.anything(),
  );
});

test('explains why there is no price if the user has too little ETH to sell an approved token', async () => {
  approve_status = 'approved';
  isQuoteRejected = true;
  const user = await open();
  await amountField();
  await user.click(screen.getByRole('button', { name: 'Switch the two tokens' }));
  await user.type(await amountField(), '1');
  await screen.findByText('You may have too little ETH for network fees.');
  // The token is approved, so the button names the swap rather than the approval, but without a
  // quote there is nothing to send.
  expect(screen.getByRole('button', { name: 'Swap 1 USDT for ETH' })).toHaveProperty('disabled', true);
});

test('allows to swap again after an unanswered swap that may have used balance and approval', async () => {
  // More than the balance of 2 USDT.
  const request = { in_token: usdt, out_token: ETH_ADDRESS, in_amount: '3000000' };
  // The key is made from both tokens and 3000000 units, which are 3 USDT with 6 decimals. That is
  // the swap typed in below, so the page can recognize it as a retry.
  const resolveRequest = await simulateLostResponse(operationLockKey, swapDedupeKeyOf(request));
  const user = await open();
  await amountField();
  await screen.findByRole('button', { name: /^No answer arrived.*History$/ });
  await user.click(screen.getByRole('button', { name: 'Switch the two tokens' }));
  await user.type(await amountField(), '3');
  const swap = await screen.findByRole('button', { name: 'Swap 3 USDT for ETH' });
  // The token is still unapproved and the balance is still 2, so it is the unanswered swap alone
  // that keeps this button enabled.
  expect(swap).toHaveProperty('disabled', false);
  // Without the unanswered swap, 3 USDT are more than the balance.
  await act(resolveRequest);
  // Now the usual checks apply again: the missing approval changes the button's name, and the
  // balance disables it.
  expect(await screen.findByRole('button', { name: 'Allow USDT' })).toHaveProperty('disabled', true);
});

test('requests the missing approval after the retry was rejected', async () => {
  const request = { in_token: usdt, out_token: ETH_ADDRESS, in_amount: '1000000' };
  // The returned function isn't kept, so the swap stays unanswered for the whole test.
  await simulateLostResponse(operationLockKey, swapDedupeKeyOf(request));
  const user = await open();
  await amountField();
  await user.click(screen.getByRole('button', { name: 'Switch the two tokens' }));
  await user.type(await amountField(), '1');
  // Each press searches by name and waits, because the same tap target offers a swap first and an
  // approval later.
  const press = async (name: string) => user.click(await screen.findByRole('button', { name }));
  const swap = 'Swap 1 USDT for ETH';
  // The user cancels the confirmation. The swap whose response was lost may have used the approval, so it can still be retried.
  await press(swap);
  // The transaction would fail, as the token isn't approved.
  run.mockResolvedValueOnce({ status: 'rejected', error: { code: 40010900 }, done: 0 });
  await press(swap);
  await press('Allow USDT');
  // The order matters: a cancelled retry must lead to another swap, and only the rejected one to
  // the approval.
  expect(run.mock.calls.map(([kind]) => kind)).toEqual(['swap', 'swap', 'approve']);
});

test('keeps enough ETH for fees when all of it is swapped', async () => {
  isQuoteRejected = true;
  const user = await open();
  await amountField();
  await waitFor(() => expect(screen.getByRole('button', { name: 'Max' })).toHaveProperty('disabled', false));
  // `waitFor` repeats the whole callback until it passes, so the click is repeated along with the
  // check.
  await waitFor(async () => {
    // The button does nothing until the gas price is loaded.
    await user.click(screen.getByRole('button', { name: 'Max' }));
    // The balance of 2 ETH minus the reserve of 0.005 ETH. Without a quote, the fee of this swap is unknown.
    expect(await amountField()).toHaveProperty('value', '1.995');
  });
});

test('sells a share of the balance with one tap, and warns of high fees', async () => {
  approve_status = 'approved';
  // The decimals are needed to turn the share into units: 50% of the balance of 2 is 1 USDT, or
  // 1000000.
  const token = toToken({ token_address: usdt, symbol: 'USDT', decimals: 6 });
  const user = await openPageForTests(
    { Home: () => 'Home', Token: () => <QuickSwapFooter token={token} /> },
    'Token',
  );
  await user.click(await screen.findByRole('button', { name: 'Sell 50%' }));
  // The facts for the quote are loaded after the tap, so the operation starts some time later. Its
  // fee of 0.0003 ETH is worth $0.90 at the price of 3000.
  await waitFor(() => expect(run).toHaveBeenCalledOnce());
  // The quote is 1500 of the smallest units of ETH, which is worth less than the fee.
  expect(run).toHaveBeenCalledWith(
    'swap',
    expect.objectContaining({ quote: expect.objectContaining({ in_token: usdt, in_amount: '1000000' }) }),
    expect.objectContaining({ warnings: [{ message: expect.stringContaining('network fees are more') }] }),
  );
});
