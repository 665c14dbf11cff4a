/*
 * Tests the market, discovery and followed-token pages with canned responses in place of the
 * network. Before each test, the responses and the request log are created anew, a user is signed
 * in, and `Network.get` is replaced by a lookup in `responses`. The tests then operate the pages
 * as a user would, and check the displayed texts, the logged requests or the calls of spies. A
 * test that sends something also has to replace `Network.post`, which the setup leaves alone.
 */
import { configure } from '@react-native-community/netinfo';
import { cleanup, screen, waitFor, within } from '@testing-library/react';
import { of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { WalletReportUtils } from '@/onchain/reports';
import WalletFollowedTokenPage from '@/onchain/screens/market/WalletFollowedTokenPage';
import WalletMarketPage from '@/onchain/screens/market/WalletMarketPage';
import WalletDiscoverPage from './WalletDiscoverPage';

const trader = '0x12fe86991c6218b36c1d19d4a2e9eb0ce3606ab1';
/**
 * Replaces the last digit, so `trader` has to end in 1. Index 3 gives an address ending in "ab3",
 * and index 1 gives `trader` itself. Indexes above 9 would make the address too long.
 */
const traderAt = (index: number) => trader.replace(/1$/, String(index));
/**
 * Builds an address of 42 characters: "1" is padded with zeros to 40 digits, and then "0x" fills
 * the two remaining places. The extra fields come last, so they can override the defaults.
 */
const tokenAt = (end: string, extraFields: object) => ({
  token_address: end.padStart(40, '0').padStart(42, '0x'),
  symbol: `T${end}`,
  name: 'Token',
  price: '2',
  // Price changes in percent.
  price_24h: '10',
  price_1h: '-1',
  ...extraFields,
});
/**
 * The numbers differ so that the tests can tell which field a text comes from: 12 purchases in 24
 * hours, 3 in one hour, 7 trades.
 */
const knownToken = tokenAt('1', { smart_buy_24h: 12, smart_sell_24h: 0, smart_buy_1h: 3, swaps: 7 });
/**
 * Overrides the default price with undefined, for the case of a token without a price.
 */
const incompleteToken = tokenAt('2', { price: undefined });
const bestTrader = { wallet_address: trader, name: 'Mira', followed: true, pnl_usd: '120' };
const trade = {
  trade_id: '1',
  maker: trader,
  maker_info: { twitter_name: 'Mira on X' },
  side: 'buy',
  // The wallet's first purchase of the token.
  status: 'ape_in',
  timestamp: 1,
  token: knownToken,
  price: '1.6',
  cost_usd: '80',
};

// The app also turns off this check of the network library at its start.
configure({ reachabilityShouldRun: () => false });

/** Responses by the last part of the request's path. */
let responses: Record<string, object>;
/**
 * One entry per GET request, made of the last part of the path and the parameters as JSON. Tests
 * compare these texts exactly, so the order of the parameters counts too.
 */
let requests: string[];
beforeEach(() => {
  requests = [];
  responses = {
    '1h': { rank: [knownToken, incompleteToken] },
    '24h': { rank: [knownToken] },
    discover_cards: {
      most_profit_kols: Array.from({ length: 5 }, (_, i) => ({
        ...bestTrader,
        wallet_address: traderAt(i),
      })),
    },
    smartmoney_trades: { trades: [trade] },
    follow_wallets: { wallets: [{ ...bestTrader, wallet_address: traderAt(0) }] },
    follow_tokens: { is_recommended: true, followings: [knownToken] },
    search: {
      tokens: [{ ...knownToken, token_address: undefined, address: knownToken.token_address }],
      wallets: [bestTrader],
    },
  };
  setDependenciesForTests('http://localhost');
  const apiKey = { key_id: '1', exchange: 'velkor', alias: '' };
  dispatch(AccountAction.signIn, { userId: '1', isInitialized: true, accounts: [], apiKey });
  // The query is cut off for the lookup but kept in the log: a URL ending in "/24h?a=1" is logged
  // with "24h?a=1" and answered with the entry `24h`. Paths without an entry get an empty object,
  // so that pages can make further requests without each test listing them.
  vi.spyOn(Network, 'get').mockImplementation(({ url, data }) => {
    const path = url.split('/').pop() ?? '';
    requests.push(`${path} ${JSON.stringify(data)}`);
    return of(responses[path.split('?')[0] ?? ''] ?? {}) as never;
  });
});
// Pages are unmounted before the mocks are removed, as they could otherwise send requests through
// the real `Network.get`. The sign-out keeps the shared store from carrying the user into the next
// test.
afterEach(() => {
  cleanup();
  dispatch(AccountAction.signOut);
  vi.restoreAllMocks();
});

const open = (name: string) =>
  openPageForTests(
    { Home: () => 'Home', WalletMarketPage, WalletDiscoverPage, WalletFollowedTokenPage },
    name,
  );

test('sorts the market by the chosen filters, and explains purchases of smart wallets', async () => {
  const user = await open('WalletMarketPage');
  await user.click(await screen.findByRole('button', { name: /bought 12 times/ }));
  expect(await screen.findByRole('status')).toHaveProperty(
    'textContent',
    expect.stringContaining('12 times'),
  );
  // T2 has no price, which is shown as dashes and doesn't remove the token from the list.
  expect(screen.getByRole('button', { name: /^T2/ }).textContent).toContain('--');

  await user.click(screen.getByRole('button', { name: 'Filter' }));
  const sheet = within(await screen.findByRole('dialog'));
  await user.click(await sheet.findByRole('radio', { name: '24 hours' }));
  await user.click(sheet.getByRole('radio', { name: 'Trades' }));
  await user.click(sheet.getByRole('radio', { name: 'Under a day old' }));
  // Choices in the sheet are only a draft: nothing is requested for 24 hours until the user taps
  // "Show".
  expect(requests.filter((request) => request.startsWith('24h'))).toEqual([]);
  await user.click(sheet.getByRole('button', { name: 'Show' }));
  expect(await screen.findByText('7 trades')).toBeTruthy();
  // Visible rankings are requested repeatedly.
  expect([...new Set(requests.filter((request) => /^(1h|24h)/.test(request)))]).toEqual([
    '1h {"orderby":"smartmoney","direction":"desc"}',
    '24h {"orderby":"swaps","direction":"desc","before_time":"24h"}',
  ]);
});

test('searches once the user stops typing', async () => {
  const user = await open('WalletMarketPage');
  await user.type(await screen.findByRole('searchbox'), 'token');
  expect(await screen.findByRole('button', { name: /^T1/ })).toBeTruthy();
  expect(screen.getByText('Mira')).toBeTruthy();
  // Typing five letters leads to a single request, with the complete word. The space after
  // "search" limits the check to exactly this path.
  expect(requests.filter((request) => request.startsWith('search '))).toEqual(['search {"keyword":"token"}']);
});

test('shows four traders and the profit since a trade, and reports only unfollowing', async () => {
  const report = vi.spyOn(WalletReportUtils, 'reportMostProfitKolFollowed');
  const post = vi.spyOn(Network, 'post').mockReturnValue(of({}) as never);
  const user = await open('WalletDiscoverPage');
  const card = await screen.findByRole('button', { name: /Bought/ });
  // The price has risen from 1.6 to 2.
  expect(card.textContent).toContain('+25.00%');
  expect(screen.getByText('Mira on X')).toBeTruthy();

  // A text as the name has to match completely, so buttons labelled "Following" aren't counted
  // here.
  const [first] = await screen.findAllByRole('button', { name: 'Follow' });
  // Four of the five traders are shown. Only one is followed: the list `follow_wallets` overrides the flag `followed`.
  expect(screen.getAllByRole('button', { name: 'Follow' })).toHaveLength(3);
  if (first) await user.click(first);
  await waitFor(() => expect(post).toHaveBeenCalledOnce());
  // Only unfollowing is reported, despite the name of the event.
  expect(report).not.toHaveBeenCalled();
  await user.click(screen.getByRole('button', { name: 'Following' }));
  // The count includes the request of the first tap, so this waits for one more.
  await waitFor(() => expect(post).toHaveBeenCalledTimes(2));
  expect(report).toHaveBeenCalledOnce();
});

// The response marks its tokens with `is_recommended`, so the page presents T1 as a suggestion
// that can be followed, and not as a token that already is.
test('suggests tokens to users who follow none', async () => {
  await open('WalletFollowedTokenPage');
  expect(await screen.findByText(/Here are some/)).toBeTruthy();
  expect(screen.getByRole('button', { name: 'Follow T1' })).toBeTruthy();
});
