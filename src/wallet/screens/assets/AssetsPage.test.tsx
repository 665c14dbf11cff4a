/*
 * Runs the assets page, the group page and single rows against a sandbox server that is started
 * once for the whole file. Before each test, the faults are removed and the same user signs in; a
 * test then breaks an endpoint, holds back a response or switches the user to reach the state it
 * checks. The paging test replaces the API method with prepared responses instead, as it has to
 * decide when each page arrives.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { of, Subject, throwError } from 'rxjs';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { AccountAction } from '@/account/state/accountInfo';
import { openPageForTests } from '@/account/views/openPageForTests';
import { toggleAmounts } from '@/base/currency/hiddenAmounts';
import { dispatch } from '@/base/store/store';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { holdResponse } from '@/network/request/holdResponseForTests';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { readGroupPage } from '@/wallet/balances/readBalances';
import { smallBalances } from '@/wallet/conversion/smallBalances';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import AssetsPage from './AssetsPage';
import BalanceGroupPage from './BalanceGroupPage';
import { HoldingRow } from './HoldingRow';

/**
 * Assigned in `beforeAll`, so `fault` and `signIn` work only inside hooks and tests, not while the
 * module loads.
 */
let sandbox: Sandbox;
/** Makes a server fail. With "DELETE", removes all faults. */
const fault = (body: object, method = 'POST') =>
  fetch(`${sandbox.origin}/sandbox/faults`, {
    method,
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(body),
  });

beforeAll(async () => {
  // Code that opens a socket through the global name now gets the client of `ws`, until `afterAll`
  // restores the global.
  vi.stubGlobal('WebSocket', WebSocket);
  sandbox = await startSandbox();
  // Stops the sandbox's clock, so that the values stay the same.
  sandbox.clock.set(sandbox.clock.now(), true);
});
afterAll(async () => {
  vi.unstubAllGlobals();
  await sandbox.close();
});

const signIn = (userId: string) => {
  // The two ID streams follow the spread so that they replace those of `signedIn`. They must name
  // the same user as the action dispatched below, and they are set first so that whatever reacts
  // to the sign-in already finds the new ID.
  setDependenciesForTests(sandbox.origin, {
    ...signedIn,
    getUserId: () => of(userId),
    registerUserId: () => of(userId),
  });
  const apiKey = { key_id: userId, exchange: 'velkor', alias: '' };
  dispatch(AccountAction.signIn, {
    userId,
    isInitialized: true,
    nickname: `User ${userId}`,
    apiKey,
  });
};
beforeEach(async () => {
  // Faults are stored in the sandbox, which outlives a single test, so one left over from the
  // previous test would break the next.
  await fault({}, 'DELETE');
  signIn('10000001');
});

const open = () => openPageForTests({ Home: () => 'Home', AccountPageV2: AssetsPage }, 'AccountPageV2');
/**
 * Needs a dollar sign and two decimals: it finds "$1,234.56", but neither "$5" nor the asterisks
 * of a hidden amount.
 */
const amounts = /\$[\d,]+\.\d\d/;

test('hides all amounts at a tap, and shows nothing to the next user', async () => {
  const user = await open();
  // Waits for loaded balances. Without this, the check for hidden amounts below could pass merely
  // because nothing had been displayed yet.
  expect((await screen.findAllByText(amounts)).length).toBeGreaterThan(5);
  await user.click(screen.getByRole('button', { name: 'Hide amounts' }));
  expect(screen.queryAllByText(amounts)).toEqual([]);
  await user.click(screen.getByRole('button', { name: 'Show amounts' }));
  expect(screen.queryAllByText(amounts)).not.toEqual([]);

  // A request of the previous user completes after the next one has signed in.
  const releaseResponse = holdResponse('/balances_full');
  await user.click(screen.getByRole('button', { name: 'Refresh' }));
  // The user may change only after this, so that the held response belongs to the previous user.
  await releaseResponse.held;
  // The next user's own balances never load, so any amount would be that of the previous user.
  await fault({ path: '/balanceApiHostV2/balances_full', kind: 'timeout' });
  act(() => signIn('2'));
  expect(screen.queryAllByText(amounts)).toEqual([]);
  // The async `act` lets the late response be processed and rendered before the next check, which
  // could otherwise pass too early.
  await act(async () => releaseResponse());
  expect(screen.queryAllByText(amounts)).toEqual([]);
  // A leaked row could appear without its amount, so the coin's name is checked as well.
  expect(screen.queryByText('BTC')).toBeNull();
});

test('shows an error if the balances fail to load, and a retry loads them', async () => {
  // Another user, for whom no balances are stored.
  act(() => signIn('3'));
  await fault({ path: '/balanceApiHostV2/balances_full', kind: 'errorCode' });
  const user = await open();
  await user.click(await screen.findByRole('button', { name: 'Find a coin' }));
  await user.type(screen.getByRole('searchbox'), 'B');
  // "No coins" would be wrong, as the balances are unknown.
  const retryButton = await screen.findByRole('button', { name: 'Try again' });
  // Has to come before the tap, or the retry would run into the same fault.
  await fault({}, 'DELETE');
  await user.click(retryButton);
  await waitFor(() => expect(screen.queryAllByText(amounts)).not.toEqual([]));
});

test('offers to convert small balances only if the server lists some', async () => {
  await open();
  expect(await screen.findByText('Convert small balances')).toBeTruthy();
  await fault({ path: '/balanceApiHostV2/convert/', kind: 'errorCode', code: 7 });
  // The page would go on using the list it has already loaded, whatever the server answers now, so
  // the stored result has to go.
  await act(() => queries.drop(smallBalances('USDT').key));
  expect(screen.queryByText('Convert small balances')).toBeNull();
});

test('lists all pages of a group, with the name and type of each bot', async () => {
  await openPageForTests({ Home: () => 'Home', BalanceGroupPage }, 'BalanceGroupPage', {
    type: 'trading_bot',
  });
  expect(await screen.findAllByText(/^Futures grid · [\d,]/)).not.toHaveLength(0);
  // The type stands for the name only until the bots are loaded.
  await waitFor(() => expect(screen.queryAllByText('Futures grid')).toEqual([]));
  expect(screen.getAllByText(/^[A-Z]+\/[A-Z]+$/)).not.toHaveLength(0);
  expect(await screen.findByText("That's all")).toBeTruthy();
  // Only texts that consist entirely of a value count. For example, "$1,234.50" becomes 1234.5.
  const values = screen
    .getAllByText(/^\$[\d,.]+$/)
    .map((value) => Number(value.textContent.replaceAll(/[$,]/g, '')));
  // Keeps the comparison below meaningful, as an empty list would count as sorted.
  expect(values.length).toBeGreaterThan(20);
  expect(values).toEqual(values.toSorted((a, b) => b - a));
});

test('keeps the displayed rows of a group while further pages load', async () => {
  // The token alone decides whether a page is the last: `pageOf('BTC', '1')` announces another
  // page, `pageOf('SOL')` doesn't.
  const pageOf = (coin: string, next_page_token?: string) =>
    readGroupPage({ list: [{ coin }], has_more: next_page_token !== undefined, next_page_token });
  // Emits nothing until the test says so, which leaves time to look at the screen while the last
  // page is pending.
  const lastPage = new Subject<ReturnType<typeof readGroupPage>>();
  vi.spyOn(AssetAPILib, 'getBalancesFullDetail')
    .mockReturnValueOnce(of(pageOf('BTC', '1')))
    // The second page fails at first.
    .mockReturnValueOnce(throwError(() => new Error('No line')))
    .mockReturnValueOnce(of(pageOf('ETH', '2')))
    .mockReturnValueOnce(lastPage);
  const user = await openPageForTests({ Home: () => 'Home', BalanceGroupPage }, 'BalanceGroupPage', {
    type: 'coin',
  });
  // Visible although the group is incomplete, because a failed page ends the waiting and the rows
  // loaded so far are displayed.
  await screen.findByText('BTC');
  await user.click(screen.getByText('This could not be loaded. Tap to try again.'));
  // A subscription to the fourth response proves that the retry has delivered the ETH page and
  // that the list is now loading the last one.
  await waitFor(() => expect(lastPage.observed).toBe(true));
  expect(screen.getByText('BTC')).toBeTruthy();
  // The group is sorted by value, so further pages are only displayed once the last one has loaded.
  lastPage.next(pageOf('SOL'));
  lastPage.complete();
  await screen.findByText('ETH');
});

test('shows the names of arbitrage products', async () => {
  const row = {
    hm_order_type: 'fsa',
    // The sandbox's product for ETH.
    hm_order_id: '302',
    investment_token: 'USDT',
    investment_amount: '150',
  };
  // The group "lending" also has arbitrage products.
  const Row = () => <HoldingRow group="lending" row={row} />;
  await openPageForTests({ Home: () => 'Home', Row }, 'Row');
  // The name joins the coin of product 302 with the investment token. It has to be awaited, as the
  // row itself holds only the ID.
  await screen.findByText('ETH/USDT');
  expect(screen.getByText('Arbitrage · 150.00 USDT')).toBeTruthy();
});

test('asks for sign-in after the user has signed out', async () => {
  await open();
  await screen.findAllByText(amounts);
  act(() => dispatch(AccountAction.signOut));
  expect(await screen.findByText('Sign in to see this page.')).toBeTruthy();
});

test('shows the part of a balance that is being withdrawn, and hides it with the other amounts', async () => {
  // The frozen 3.5 consists of 1 in open orders and 2.5 in withdrawal, so the row must show 2.5
  // and not the sum.
  const row = {
    coin: 'BTC',
    totalAmount: '5',
    frozen: '3.5',
    frozen_by_order: '1',
    frozen_by_coinout: '2.5',
  };
  const Row = () => <HoldingRow group="spot" row={row} />;
  await openPageForTests({ Home: () => 'Home', Row }, 'Row');
  // `getByText` throws if the text is missing, so it serves as the assertion.
  screen.getByText('Being withdrawn · 2.5');
  // The part reserved by open orders isn't mentioned, as users know about their own orders.
  expect(screen.queryByText(/^Open orders/)).toBeNull();
  act(toggleAmounts);
  screen.getByText('Being withdrawn · ******');
  // The setting belongs to the app and not to this page, so it is switched back for whatever runs
  // next.
  act(toggleAmounts);
});
