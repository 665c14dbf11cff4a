/*
 * Tests the wallet's home page and the page for managing tokens through what they display and
 * which requests they send. Before each test, a user is signed in and `Network.get` is replaced by
 * a function that logs the request and picks a response by the last part of the path. Tests adjust
 * `balances` or `Constants` before they call `open`, as the page reads them while it renders and
 * loads. Afterwards, the constants, the account and the mocks are reset.
 */
import { screen, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { simulateBiometrics } from '@/account/deviceKeys/simulateBiometricsForTests';
import { AccountAction } from '@/account/state/accountInfo';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { ETH_ADDRESS } from '@/onchain/records/tokens';
import WalletCoinManagementPage from '@/onchain/screens/coins/WalletCoinManagementPage';
import { Constants } from '@/platform/build/constants';
import TrelmTabRouter from './TrelmTabRouter';

/** Contract of a token that imitates ETH. Its name is therefore displayed in quotation marks. */
const fakeTokenAddress = '0x12fe86991c6218b36c1d19d4a2e9eb0ce3606ab1';
const eth = {
  token_address: ETH_ADDRESS,
  symbol: 'ETH',
  name: 'Ethereum',
  decimals: 18,
  is_show_alert: false,
};
/**
 * The second token copies symbol and name from the first and differs by its address and alert
 * flag. It has no price or value, which makes these figures unknown.
 */
const walletTokens = [
  { ...eth, balance: '2', price: '3000', price_24h: '1', value: '6000' },
  { ...eth, token_address: fakeTokenAddress, balance: '900', is_show_alert: true },
];

/**
 * Saved before any test runs, because `restoreAllMocks` doesn't undo the `Object.assign` calls on
 * `Constants`.
 */
const { isAndroid, os, os_api, brand } = Constants;
/**
 * Read at the time of the request, so a test can replace the list after `beforeEach` has installed
 * the mock.
 */
let balances: object[];
/** Last part of the path and parameters of each request. */
const requests: string[] = [];
beforeEach(() => {
  balances = walletTokens;
  // Emptied in place, since the constant array is shared by the mock and the tests.
  requests.length = 0;
  setDependenciesForTests('http://localhost');
  const apiKey = { key_id: '1', exchange: 'velkor', alias: '' };
  dispatch(AccountAction.signIn, { userId: '1', isInitialized: true, accounts: [], apiKey });
  vi.spyOn(Network, 'get').mockImplementation(({ url, data }) => {
    requests.push(`${url.split('/').pop()} ${JSON.stringify(data)}`);
    // Managed tokens have their address in `address`, unlike balances. Both start as visible, so
    // switching one off is a change.
    const tokens = walletTokens.map(({ token_address, symbol, name }) => ({
      address: token_address,
      symbol,
      name,
      hidden: false,
    }));
    const responses: Record<string, object> = {
      // The wallet's own address makes no difference here.
      wallet_info: { address: fakeTokenAddress, total_usd: '6000' },
      balances: { balances },
      managed_tokens: { tokens },
    };
    // Paths without an entry get an empty object, which the search test at the end relies on.
    return of(responses[url.split('/').pop() ?? ''] ?? {}) as never;
  });
});
afterEach(() => {
  Object.assign(Constants, { isAndroid, os, os_api, brand });
  dispatch(AccountAction.signOut);
  vi.restoreAllMocks();
});

const open = (name = 'TrelmMain') =>
  openPageForTests({ Home: () => 'Home', TrelmMain: TrelmTabRouter, WalletCoinManagementPage }, name);

test('quotes the name of an imitation, shows "--" for unknown values, and sorts in both directions', async () => {
  const user = await open();
  // The `^` matters: without it, the pattern would also match the imitation, and `findByRole`
  // fails if it finds several elements. Waiting for this row is enough, as both rows arrive in the
  // same response.
  const ethRow = await screen.findByRole('button', { name: /^ETH/ });
  // \u2068 and \u2069 keep the text direction of the name from affecting the text around it.
  const fakeTokenRow = screen.getByRole('button', { name: /^“\u2068ETH\u2069”/ });
  expect(ethRow.textContent).toContain('$6,000.00');
  expect(fakeTokenRow.textContent).toContain('0x12Fe86...606ab1');
  expect(fakeTokenRow.textContent).toContain('--');
  // A missing value must not look like a balance that is worth nothing.
  expect(fakeTokenRow.textContent).not.toContain('$0');
  expect(screen.queryByText(/Move coins over from the exchange/)).toBeNull();

  // The pattern has no end anchor, because an arrow follows the title once the pill is chosen. The
  // first click sorts descending and the second ascending.
  await user.click(screen.getByRole('tab', { name: /^Price/ }));
  await user.click(screen.getByRole('tab', { name: /^Price/ }));
  // Cuts off everything before `orderby`, so that other parameters don't affect the comparison.
  const sortOrders = requests
    .filter((request) => request.startsWith('balances'))
    .map((request) => /orderby.*/.exec(request)?.[0]);
  expect(sortOrders).toEqual([
    expect.stringContaining('"value","direction":"desc"'),
    expect.stringContaining('"price","direction":"desc"'),
    expect.stringContaining('"price","direction":"asc"'),
  ]);
});

test('suggests to fund an empty wallet', async () => {
  // A single fixed token with a balance of zero meets both conditions of `isUnfunded`.
  balances = [{ ...eth, balance: '0' }];
  await open();
  expect(await screen.findByText(/Move coins over from the exchange/)).toBeTruthy();
});

test('asks to enable confirmations on a device that supports them', async () => {
  vi.spyOn(BiometryUtils, 'getBiometrics').mockReturnValue(simulateBiometrics());
  // Only devices of some brands, with Android 11 or newer, can protect the key by biometrics.
  Object.assign(Constants, { isAndroid: true, os_api: 30, brand: 'Xiaomi' });
  const user = await open();
  await user.click(await screen.findByText('Turn on'));
  expect(await screen.findByRole('dialog', { name: 'Let this device confirm' })).toBeTruthy();
});

test('hides the wallet on devices without secure key storage', async () => {
  // Android 8.1.
  Object.assign(Constants, { isAndroid: true, os: 'android', os_api: 27 });
  // `os` had to be replaced as well, because the router opens the wallet whenever it is 'web'.
  await open();
  expect(await screen.findByText(/wallet doesn't work on this device/)).toBeTruthy();
  // Proves that the tabs weren't mounted behind the message, since the token list would have
  // requested the balances.
  expect(requests.filter((request) => request.startsWith('balances'))).toEqual([]);
});

test('saves only the changed tokens, once', async () => {
  const post = vi.spyOn(Network, 'post').mockReturnValue(of({}) as never);
  const user = await open('WalletCoinManagementPage');
  await user.click(await screen.findByRole('switch', { name: 'Show ETH' }));
  // ETH is always listed, so its switch is disabled.
  expect(screen.queryByRole('button', { name: 'Save' })).toBeNull();
  await user.click(screen.getByRole('switch', { name: 'Show “\u2068ETH\u2069”' }));
  // The second click of the double click must not send another request.
  await user.dblClick(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(post).toHaveBeenCalledOnce());
  // ETH is missing here because the click on its disabled switch changed nothing.
  expect(post.mock.calls[0]?.[0].data).toEqual({
    tokens: [{ token_address: fakeTokenAddress, hidden: true }],
  });
});

test('offers a retry if the search for other tokens fails', async () => {
  const user = await open('WalletCoinManagementPage');
  await screen.findByRole('switch', { name: 'Show ETH' });
  // The response of `search_token` is invalid here.
  await user.type(screen.getByPlaceholderText(/./), 'DOG');
  // An invalid response has to appear as a failure with a retry, not as a search without results.
  expect(await screen.findByRole('button', { name: 'Try again' })).toBeTruthy();
  expect(screen.queryByText('Nothing found')).toBeNull();
});
