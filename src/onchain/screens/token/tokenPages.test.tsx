/*
 * These tests render the token page and the trader page against a sandbox server and check what a
 * user would see, by text and by role. Before each test a new sandbox starts and the user is
 * signed in to it, so tests share no server. `openToken` opens the token page for one address, and
 * the last test opens the trader page directly. Data arrives asynchronously, so `findBy…` waits
 * for content, and checks that something is absent come after such a wait.
 */
import { cleanup, screen, waitFor, within } from '@testing-library/react';
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import WalletDegenDetailPage from './trader/WalletDegenDetailPage';
import WalletCoinDetailPage from './WalletCoinDetailPage';

// Tokens of the sandbox: one with all data, one that can't be sold, and one without a price.
const link = '0x5cdbf79e44c92e26b28196a07125f9f4227bbcd2';
const honey = '0x84e83a1504a76ae78c10e889cc9e927452d6d6c5';
const museum = '0x75f87289e57a3cf2157b8ee91ca15b965b5ab101';

let sandbox: Sandbox;
beforeEach(async () => {
  // The order matters: signing in needs the sandbox's origin, and the closing step is registered
  // as soon as there is something to close. It also runs if the test fails.
  sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  signInForTests(sandbox.origin, signedIn);
});

const pages = { Home: () => 'Home', WalletCoinDetailPage, WalletDegenDetailPage };
const openToken = (token_address: string) =>
  openPageForTests(pages, 'WalletCoinDetailPage', { token_address });

test("shows the user's balance of a token, its trades and its holders", async () => {
  const user = await openToken(link);
  expect(await screen.findByText('Your holding')).toBeTruthy();
  // The first tab has the links of the token.
  expect(screen.getByRole('link', { name: 'Open on X' })).toBeTruthy();
  await user.click(screen.getByRole('tab', { name: 'Trades' }));
  // `queryByRole` returns null where `getByRole` would throw, so it suits checks that something is
  // absent. The link belongs to the first tab, so its absence shows that the tab has changed.
  expect(screen.queryByRole('link', { name: 'Open on X' })).toBeNull();
  expect(screen.getByRole('button', { name: 'Filter' })).toBeTruthy();
  // The anchors make the whole text match, so longer sentences that contain "Bought" don't count.
  const trades = await screen.findAllByText(/^(Bought|Bought more|Sold some|Sold all)$/);
  expect(trades.length).toBeGreaterThan(1);
  await user.click(screen.getByRole('tab', { name: 'Holders' }));
  expect(await screen.findByText('LINK Pool')).toBeTruthy();
});

test('offers to share the result with a token only if the user has traded it', async () => {
  await openToken(link);
  expect(await screen.findByRole('button', { name: 'Share this result' })).toBeTruthy();
  // Unmounts the first page. Otherwise its share button would still be in the document when the
  // second page is checked.
  cleanup();
  // ETH is received and spent, but not traded.
  await openToken(`0x${'e'.repeat(40)}`);
  expect(await screen.findByText('Your holding')).toBeTruthy();
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Share this result' })).toBeNull());
});

test("warns of a token that can't be sold, and hides an empty balance", async () => {
  await openToken(honey);
  expect(within(await screen.findByRole('alert')).getByText(/found risky/)).toBeTruthy();
  await screen.findByText(/things to look at/);
  // Checked only after the warnings have appeared. On a page that is still loading, the balance
  // would be absent anyway.
  expect(screen.queryByText('Your holding')).toBeNull();
  expect(screen.getByRole('button', { name: 'Send' })).toHaveProperty('disabled', true);
});

test('shows unknown data as unknown, not as 0 or safe', async () => {
  await openToken(museum);
  expect(await screen.findByText('Unknown')).toBeTruthy();
  expect(screen.queryByText(/Nothing found/)).toBeNull();
  // Matches "0", "$0" and "$0.00", but not "$0x…", "10" or an address such as "0x75…", as the zero
  // must be followed by a point or the end.
  expect(screen.queryByText(/^\$?0(\.|$)/)).toBeNull();
});

test('shows a token to guests, and asks for sign-in to see its trades', async () => {
  // Undoes the sign-in of `beforeEach`, and must run before the page is opened.
  dispatch(AccountAction.signOut);
  const user = await openToken(link);
  await user.click(await screen.findByRole('tab', { name: 'Trades' }));
  await user.click(await screen.findByRole('button', { name: 'Sign in' }));
  expect(await screen.findByRole('dialog')).toBeTruthy();
});

test('shows an error for links without a valid address', async () => {
  await openToken('0x1234');
  expect(await screen.findByText('This link leads to no token.')).toBeTruthy();
});

test("shows a trader's profit with a token, and each trade", async () => {
  // Reads the holders straight from the sandbox, so that the test needs no fixed trader address.
  const holders = await fetch(
    `${sandbox.origin}/walletAccountHost/quotation/v1/token_holders?token_address=${link}`,
  );
  const { data } = (await holders.json()) as { data: { wallet_address: string; profit_usd?: string }[] };
  // Some holders, such as pools, have no profit.
  const maker = data.find(({ profit_usd }) => profit_usd !== undefined)?.wallet_address;
  // `maker` is the address of the trader, `t` that of the token.
  await openPageForTests(pages, 'WalletDegenDetailPage', { maker, t: link });
  expect(await screen.findByRole('heading', { name: /on LINK$/ })).toBeTruthy();
  expect(screen.getByText('Open profit')).toBeTruthy();
  // `getAllByText` throws while there is no match, and `waitFor` repeats the check until the
  // trades have loaded.
  await waitFor(() => expect(screen.getAllByText('Bought').length).toBeGreaterThan(0));
});
