/*
 * Tests the trader pages and the rebate page through what a user sees and presses, with requests
 * replaced at `Network`. Before each test, a user is signed in and `Network.get` answers from a
 * table of fixtures; tests that send something replace `Network.post` themselves. The variable
 * `followed` acts as the server's state, which a test can change while a page is open. Afterwards
 * sign-out, mocks and environment are undone, so the tests don't depend on their order.
 */
import { screen, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { openPageForTests } from '@/account/views/openPageForTests';
import { enableDeepLinks } from '@/base/route/deepLinks';
import * as navigation from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import TrelmRebatePage from '@/onchain/screens/rebates/TrelmRebatePage';
import { shareText } from '@/platform/otherApps/shareText';
import { openAppLink } from '@/share/appLink';
import WalletUserFollowListPage from './WalletUserFollowListPage';
import WalletUserMainPage from './WalletUserMainPage';

// Vitest moves this call above the imports, so the pages get the mock too. It records the shared
// message instead of opening the system's share dialog.
vi.mock('@/platform/otherApps/shareText', () => ({ shareText: vi.fn(async () => ({ isCopied: false })) }));

/**
 * Repeats one hexadecimal digit 40 times, which gives a well-formed address: 'a' becomes '0x'
 * followed by forty times 'a'. Other letters, such as 'g', would not be valid.
 */
const wallet = (digit: string) => `0x${digit.repeat(40)}`;
const trader = (digit: string, name: string) => ({
  wallet_address: wallet(digit),
  name,
  followed: false,
});
/**
 * Serves both as the loaded profile and as the followed wallet, so the pages agree about her.
 */
const mira = { ...trader('a', 'Mira'), pnl_usd: '120', pnl_percent: '12.5' };

/** Wallets that the user follows. Once the app has loaded this list, it ignores the flag `followed` of each wallet. */
let followed: object[];
beforeEach(() => {
  followed = [mira];
  setDependenciesForTests('https://velkor.test');
  const apiKey = { key_id: '1', exchange: 'velkor', alias: '' };
  dispatch(AccountAction.signIn, { userId: '1', isInitialized: true, accounts: [], apiKey });
  // The table is built anew for each request, so it contains the value that `followed` has at that
  // moment. The last part of the URL's path selects the answer, and paths without an entry get an
  // empty object instead of an error. `of` emits at once, so there are no real delays.
  vi.spyOn(Network, 'get').mockImplementation(({ url }) => {
    // This address, forty times 'e', is the one that the app treats as ETH. The test about
    // contracts relies on this.
    const token = { token_address: wallet('e'), symbol: 'ETH' };
    const responses: Record<string, object> = {
      wallet_user: mira,
      follow_wallets: { wallets: followed },
      // The user's private name for the wallet. The app shows it instead of the public one.
      remark_wallets: { remark_wallets: [{ wallet_address: mira.wallet_address, remark: 'My secret tip' }] },
      recommend_smartwallets: { wallets: [mira, trader('b', 'Ben'), trader('c', 'Cleo')] },
      wallet_activity: {
        activities: [
          { transaction_hash: '0x1', type: 'transferIn', token },
          { transaction_hash: '0x2', type: 'buy', token: { token_address: wallet('c'), symbol: 'MEME' } },
        ],
      },
      rebate_user_token: { list: [{ ...token, claimable_amount: '0.5', claimed_amount: '0' }] },
    };
    return of(responses[url.split('/').pop() ?? ''] ?? {}) as never;
  });
});
afterEach(() => {
  dispatch(AccountAction.signOut);
  vi.restoreAllMocks();
  vi.unstubAllEnvs();
});

/**
 * Registers all pages that the tests need and opens the named one. The result is the simulated
 * user with which the test clicks.
 */
const open = (name: string, params?: object) =>
  openPageForTests(
    { Home: () => 'Home', WalletUserMainPage, WalletUserFollowListPage, TrelmRebatePage },
    name,
    params,
  );

// The user's private name may appear on the page but must not leave it, so the heading and the
// shared text are expected to differ.
test('shares a wallet under its public name, with a link that opens it', async () => {
  vi.stubEnv('EXPO_PUBLIC_LINK_HOST', 'https://go.velkor.test');
  // Upper case on purpose: the private name is stored under the address in lower case, so the
  // heading appears only if the page has normalized the address.
  const user = await open('WalletUserMainPage', { wallet_address: mira.wallet_address.toUpperCase() });
  // Links can contain the address in another case.
  expect(await screen.findByRole('heading', { name: 'My secret tip' })).toBeTruthy();
  await user.click(await screen.findByRole('button', { name: 'Share' }));
  // The empty defaults here and below satisfy the type checker. If nothing was shared, the
  // comparison of the title fails.
  const [message = ''] = vi.mocked(shareText).mock.lastCall ?? [];
  const [title, tags, link = ''] = message.split('\n');
  expect(title).toBe('Mira trades on the chain. In 30 days: +$120.00 (+12.50%)');
  expect(tags).toBe('#Trelm #Velkor');

  // Registers the page and its permitted parameter, which `openAppLink` needs in order to accept
  // the link.
  enableDeepLinks(new Map([['WalletUserMainPage', ['wallet_address']]]));
  // Replaces the navigation, so that the call is recorded but the open page stays.
  const navigateTo = vi.spyOn(navigation, 'navigateTo').mockReturnValue();
  // Only path and query are passed on, without the host, and the test thus follows the link that
  // was really shared instead of one written by hand.
  const { pathname, search } = new URL(link);
  expect(openAppLink(pathname + search)).toBe(true);
  expect(navigateTo).toHaveBeenCalledWith('WalletUserMainPage', { wallet_address: mira.wallet_address });
});

test('requests nothing for an invalid address', async () => {
  await open('WalletUserMainPage', { wallet_address: '0x12' });
  expect(await screen.findByText('There is no wallet at this address.')).toBeTruthy();
  // Looks only for requests of the profile, as the app may load other things, such as the followed
  // wallets. The wait for the text comes first; otherwise the check could pass before the page has
  // rendered.
  expect(vi.mocked(Network.get).mock.calls.filter(([{ url }]) => url.includes('wallet_user'))).toEqual([]);
});

test('offers the contracts of tokens, but no address for ETH', async () => {
  const user = await open('WalletUserMainPage', { wallet_address: mira.wallet_address });
  await user.click(await screen.findByRole('tab', { name: 'Activity' }));
  // Both activities come in the same response. Once the button for MEME is there, the missing
  // button for ETH is a result and not just a list that is still loading.
  expect(await screen.findByRole('button', { name: 'Copy the contract of MEME' })).toBeTruthy();
  expect(screen.getByText('Received')).toBeTruthy();
  expect(screen.queryByRole('button', { name: 'Copy the contract of ETH' })).toBeNull();
});

test("follows all suggested wallets that the user doesn't follow yet", async () => {
  const post = vi.spyOn(Network, 'post').mockReturnValue(of({}) as never);
  const user = await open('WalletUserFollowListPage', { kind: 'recommended' });
  // Three wallets are suggested, but Mira is already followed, which leaves 2. Her own flag says
  // `followed: false`, so the count also shows that the loaded list takes precedence. The double
  // click checks that the lock lets only one request through.
  await user.dblClick(await screen.findByRole('button', { name: 'Follow all 2' }));
  await waitFor(() => expect(post).toHaveBeenCalledOnce());
  expect(post.mock.calls[0]?.[0].data).toEqual({ wallet_addresses: [wallet('b'), wallet('c')] });
});

test('keeps an unfollowed wallet in the list, so that the user can undo it', async () => {
  // Unfollowing empties the server's list, so a reload returns nothing. The row can then only come
  // from the snapshot that the page took of its first result.
  vi.spyOn(Network, 'post').mockImplementation(() => {
    followed = [];
    return of({}) as never;
  });
  const user = await open('WalletUserFollowListPage');
  await user.click(await screen.findByRole('button', { name: 'Following' }));
  expect(await screen.findByRole('button', { name: 'Follow' })).toBeTruthy();
  expect(screen.getByText('My secret tip')).toBeTruthy();
});

test('claims a rebate once, and shows no 0 for unknown values', async () => {
  const post = vi.spyOn(Network, 'post').mockReturnValue(of({}) as never);
  const user = await open('TrelmRebatePage');
  // The fixture has an amount to claim, 0.5, but no dollar value. An unknown value must not look
  // like a value of zero.
  const claim = await screen.findByRole('button', { name: 'Collect' });
  // The response of `rebate_user_token` contains no value in dollars.
  expect(screen.queryByText('$0.00')).toBeNull();
  await user.dblClick(claim);
  await waitFor(() => expect(post).toHaveBeenCalledOnce());
  // The request names the token by its address, not by its symbol.
  expect(post.mock.calls[0]?.[0].data).toEqual({ token: wallet('e') });
});
