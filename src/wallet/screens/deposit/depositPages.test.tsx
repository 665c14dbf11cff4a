/*
 * Runs the deposit address page against a local sandbox server, with real requests and a real
 * WebSocket. Each test opens the page, changes something on the server, in the network layer or in
 * the store, and checks what the user then sees. The sandbox is shared by all tests and its clock
 * stands still, so time passes only where a test moves it. Expected addresses are fetched from the
 * sandbox rather than written down here.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { AccountAction, AccountRiskLevel } from '@/account/state/accountInfo';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { chainCoins } from '@/wallet/coins/chainCoins';
import { friendId } from '../../../../sandbox/account/accounts';
import { demoAccount, demoUserId } from '../../../../sandbox/core/demoAccount';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { money } from '../../../../sandbox/exchange/money';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { chainCoinOf } from '../../../../sandbox/wallet/chainCoins';
import DepositInfoDisplayPage from './DepositInfoDisplayPage';

/**
 * Set in `beforeAll`, so the helpers below may be called only from hooks and tests.
 */
let sandbox: Sandbox;
const send = (path: string, body: object, method = 'POST') =>
  fetch(sandbox.origin + path, {
    method,
    headers: { authorization: demoAccount.awsToken, 'content-type': 'application/json' },
    body: JSON.stringify(body),
  });

// The order matters: the sandbox has to run before its clock can be stopped or a request sent to
// it.
beforeAll(async () => {
  vi.stubGlobal('WebSocket', WebSocket);
  sandbox = await startSandbox();
  // Stops the sandbox's clock, so that deposits stay pending until a test moves it.
  sandbox.clock.set(sandbox.clock.now(), true);
  // Deposits require an identity.
  await send('/accountServiceHost/user/save_kyc_info_v2', { country: 'DEU' });
});
afterAll(async () => {
  vi.unstubAllGlobals();
  await sandbox.close();
});
// Clears faults left over from a test that didn't use them up, and signs in again, since a test
// may sign out.
beforeEach(async () => {
  await send('/sandbox/faults', {}, 'DELETE');
  // At a higher risk level, deposits would require the second level of verification.
  signInForTests(sandbox.origin, signedIn, { riskLevel: AccountRiskLevel.low });
});

/**
 * `dwHistory` is registered because the header and the cards navigate to it. Resolves to the
 * simulated user that the tests click with.
 */
const open = (currentCoinName: string) =>
  openPageForTests(
    { Home: () => 'Home', DepositInfoDisplayPage, dwHistory: () => 'History' },
    'DepositInfoDisplayPage',
    { currentCoinName },
  );
/**
 * Asks the server directly, past the app. This endpoint takes the trading token as a bearer,
 * unlike those used by `send`.
 */
const addressOn = async (code: string) => {
  const query = new URLSearchParams({ code, exchange: 'velkor.v2' });
  const response = await fetch(`${sandbox.origin}/walletApiHost/deposit_address/?${query}`, {
    headers: { authorization: `Bearer ${demoAccount.tradingToken}` },
  });
  return (await response.json()).data;
};

test('shows the address and memo of each chain, but none for a closed chain', async () => {
  const user = await open('USDT');
  const choose = async (chain: RegExp) => {
    // The accessible name is the label followed by the chosen chain, so the pattern matches
    // whichever chain is selected.
    await user.click(screen.getByRole('button', { name: /^Network/ }));
    // The previous sheet may still be closing.
    const [row] = (await screen.findAllByRole('radio', { name: chain })).toReversed();
    // Reversed, so that the first row is from the sheet opened last.
    if (row) await user.click(row);
  };
  await screen.findByRole('button', { name: 'Copy address' });
  await choose(/^TON/);
  await screen.findByText('Memo');
  const { address, tag } = await addressOn('USDT_TON');
  expect(screen.getByText(address)).toBeTruthy();
  expect(screen.getByText(tag)).toBeTruthy();
  // In the sandbox, this chain accepts no deposits.
  await choose(/^SOL/);
  // Waits for the notice first. `queryByRole` doesn't wait, so checking right away could still
  // find the page of the previous chain.
  expect(await screen.findByText(/can't be deposited on SOL/)).toBeTruthy();
  expect(screen.queryByRole('button', { name: 'Copy address' })).toBeNull();
});

test('asks for another network after the selected one was removed', async () => {
  await open('USDT');
  await screen.findByRole('button', { name: 'Copy address' });
  // Taken before the spy is installed. Calling `Network.post` inside the mock would call the mock
  // again without end.
  const { post } = Network;
  const request = vi
    .spyOn(Network, 'post')
    .mockImplementation((options) =>
      options.url.includes('/get_coins')
        ? (of([{ name: 'USDT', code: 'USDT_NEW', protocol: 'NEW', deposit_enabled: true }]) as never)
        : post(options),
    );
  await act(() => queries.refresh(chainCoins.key));
  // A string matches the whole name, so this button has no chain after its label: nothing is
  // selected, although the coin has a new open chain.
  expect(await screen.findByRole('button', { name: 'Network' })).toBeTruthy();
  expect(screen.queryByRole('button', { name: 'Copy address' })).toBeNull();
  // The refresh after this brings back the real chains, which later tests would otherwise miss in
  // the shared query.
  request.mockRestore();
  await act(() => queries.refresh(chainCoins.key));
});

test('shows no old address after an error', async () => {
  await send('/sandbox/faults', {
    path: '/walletApiHost/deposit_address',
    kind: 'errorCode',
    code: 7,
    times: 1,
  });
  const user = await open('BTC');
  await screen.findByText('The address could not be loaded');
  await user.click(screen.getByRole('button', { name: 'Try again' }));
  // Must come after the page has failed: the fault applies to one request, and this call goes to
  // the same path, so it would use up the fault itself.
  const { address } = await addressOn('BTC_BTC');
  expect(await screen.findByText(address)).toBeTruthy();
});

test('updates the confirmations of a deposit until it is credited', async () => {
  await open('LTC');
  await screen.findByRole('button', { name: 'Copy address' });
  // Wrapped in `act`, so that updates caused by the new time are rendered before the next check.
  const advanceClock = (time: number) => act(async () => sandbox.clock.set(sandbox.clock.now() + time));
  // Until the stream is connected, the deposit is loaded with the list.
  await send('/sandbox/wallet/deposit', { code: 'LTC_LTC', amount: '1.25' });
  await waitFor(async () => {
    // Only renders pending updates, as the time stays the same.
    await advanceClock(0);
    expect(screen.getByText('+1.25 LTC')).toBeTruthy();
  });
  // The sandbox adds a confirmation every 10 seconds.
  await advanceClock(20_000);
  // 20 seconds at one confirmation per 10 seconds make 2.
  expect(await screen.findByText('2 of 4 confirmations')).toBeTruthy();
  // Now 50 seconds have passed, more than the 40 that 4 confirmations take.
  await advanceClock(30_000);
  expect(await screen.findByText('Added to your balance')).toBeTruthy();
});

test('names no network for coins from another user', async () => {
  await open('USDT');
  await screen.findByRole('button', { name: 'Copy address' });
  const entry = chainCoinOf('USDT_TRC20');
  if (!entry) throw new Error('There is no such coin');
  // Moves coins from another user of the sandbox to the signed-in one, without going through the
  // app.
  sandbox.exchange().movements.withdraw({
    userId: friendId,
    receiver: demoUserId,
    isNamed: true,
    entry,
    amount: money(7),
    address: '',
    tag: '',
  });
  // The transfer takes several steps of ten seconds each.
  await waitFor(async () => {
    // Each attempt of `waitFor` moves the clock one step further, so the test needn't know how
    // many steps there are.
    await act(async () => sandbox.clock.set(sandbox.clock.now() + 10_000));
    expect(screen.getByText('+7 USDT')).toBeTruthy();
  });
  // The `$` proves that no network follows the text.
  expect(screen.getByRole('button', { name: /^\+7 USDT/ }).textContent).toMatch(/Between users$/);
});

test('hides the address after the user has signed out', async () => {
  await open('BTC');
  await screen.findByRole('button', { name: 'Copy address' });
  // `void` keeps the callback from returning a value, so `act` stays synchronous. The next line
  // doesn't wait either: the address has to be gone with this very update.
  act(() => void dispatch(AccountAction.signOut));
  expect(screen.queryByRole('button', { name: 'Copy address' })).toBeNull();
});
