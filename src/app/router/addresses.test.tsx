/*
 * Checks which pages `linking` opens for an address, and which shared links open their page
 * through `navigateTo` instead. The areas are mocked, so the expected pages and parameters follow
 * from the small list below. `Constants`, the account and the referral code are shared by all
 * tests, and the first table leaves the platform at "web" with a signed-in user. A test that
 * depends on another state has to set it before it reads an address.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { getReferralCode, resetLocalReferralCode } from '@/account/referral/pendingReferralCode';
import { AccountAction } from '@/account/state/accountInfo';
import { enableDeepLinks } from '@/base/route/deepLinks';
import * as navigation from '@/base/route/navigation';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { dispatch } from '@/base/store/store';
import { buildVelkorLink } from '@/network/edition/buildVelkorLink';
import { Constants } from '@/platform/build/constants';
import { linking } from './addresses';
import { deepLinkPages } from './pages';

// Vitest moves this call above the imports, so `linking` and `deepLinkPages` are built from these
// areas. `SetPasswordPage` has a route but no entry in `deepLinks`, which makes it the example of
// an internal page. The lists in `deepLinks` name the parameters that each page accepts.
vi.mock('@/app/areas', () => ({
  areas: [
    {
      name: 'market',
      routes: { CoinMarket: vi.fn(), SetPasswordPage: vi.fn(), withdraw: vi.fn() },
      deepLinks: {
        CoinMarket: ['pair'],
        withdraw: ['coin', 'currency'],
        webview: ['url'],
        ARBITRAGE: ['screen'],
      },
      innerPages: { TRADE: ['main', 'bot'] },
    },
  ],
}));

/**
 * An address that the router must not open gives `undefined`, which becomes an empty list here.
 * The test of shared links relies on this.
 */
const read = (path: string) => linking.getStateFromPath?.(path, linking.config as never)?.routes ?? [];

// Browsers reopen all of their own addresses, phones only pages for links. Guests have to sign in before `withdraw` opens.
test.each([
  ['web', false, '/CoinMarket?pair=BTC/USDT&symbol=x', 'CoinMarket', { pair: 'BTC/USDT' }],
  // Texts that imitate a message of the app, also with blanks that don't count as whitespace, and in Chinese.
  ['web', false, '/CoinMarket?pair=Your%20account%20is%20locked', 'CoinMarket', undefined],
  ['web', false, '/CoinMarket?pair=Your%E2%A0%80account%E2%A0%80is%E2%A0%80locked', 'CoinMarket', undefined],
  ['web', false, '/CoinMarket?pair=Your-account-is-locked', 'CoinMarket', undefined],
  ['web', false, '/CoinMarket?pair=%E8%B4%A6%E6%88%B7%E5%B7%B2%E9%94%81%E5%AE%9A', 'CoinMarket', undefined],
  ['web', false, '/SetPasswordPage?token=x', 'SetPasswordPage', undefined],
  ['ios', false, '/SetPasswordPage', 'main', undefined],
  ['ios', false, '/CoinMarket?pair=BTC/USDT', 'CoinMarket', { pair: 'BTC/USDT' }],
  ['ios', false, '/withdraw?coin=BTC', 'main', undefined],
  ['ios', true, '/withdraw?coin=BTC&targetAddress=x', 'withdraw', { coin: 'BTC' }],
  ['web', true, '/withdraw?currency=USDT_TRC20', 'withdraw', { currency: 'USDT_TRC20' }],
  ['web', true, '/withdraw?currency=Your_account_is_locked', 'withdraw', undefined],
])('on %s, signed in: %s, the address %s opens %s', (os, isSignedIn, path, name, params) => {
  // `linking` reads `os` anew for each address, so changing the shared object is enough, without
  // loading the modules again.
  Object.assign(Constants, { os });
  dispatch(AccountAction.init, isSignedIn ? { userId: '1' } : {});
  // The last route is the page on top. `main` may lie below it, as the config names it as the
  // initial route. For a guest, `/withdraw?coin=BTC` leaves only `main`, because `withdraw` is
  // postponed until later.
  const opened = read(path).at(-1);
  expect([opened?.name, opened?.params]).toEqual([name, params]);
});

// The leading slashes are reduced to one, so "//evil.example/" becomes "/evil.example/", which
// matches no page but the pattern `*` of `notFound`.
test('an address that resembles another site stays within the app', () =>
  expect(read('//evil.example/').slice(-1)).toEqual([
    expect.objectContaining({ name: 'notFound', path: '/evil.example' }),
  ]));

test('opens the start page that the user has selected', async () => {
  LocalStorage.set(LocalStorageKey.KEY_APP_DEFAULT_MAIN, 'TrelmMain');
  // The start page is read once, while `addresses.ts` loads. The choice must therefore be stored
  // first, and the module imported again. The `linking` imported at the top keeps the usual start
  // for the other tests.
  vi.resetModules();
  const linkingConfig = (await import('./addresses')).linking;
  const open = (path: string) =>
    linkingConfig.getStateFromPath?.(path, linkingConfig.config as never)?.routes;
  expect(open('/')).toEqual([{ name: 'TrelmMain' }]);
  // The home tab has the empty path only if the app starts there. With another start page, "/"
  // belongs to that page, and the tab moves to "/home".
  expect(open('/home')).toMatchObject([{ name: 'main', state: { routes: [{ name: 'VELKOR' }] } }]);
});

// `toMatchObject` ignores further fields of the routes, such as their `path`.
test('opens a tab at the section named in the address', () =>
  expect(read('/earn?screen=staking')).toMatchObject([
    { name: 'main', state: { routes: [{ name: 'ARBITRAGE', params: { screen: 'staking' } }] } },
  ]));

test('a page within a tab has its own address', () => {
  const inner = { routes: [{ name: 'bot' }] };
  // "bots" is the path of the tab `TRADE`, and "bot" comes from its `innerPages` in the mock, so
  // the page lies three levels deep: `main`, `TRADE`, `bot`.
  expect(read('/bots/bot')).toMatchObject([
    { name: 'main', state: { routes: [{ name: 'TRADE', state: inner }] } },
  ]);
});

const origin = 'https://link.velkor.test';
/** Web page for users without the app. */
const url = 'https://velkor.test/download';

// The last value is the page that opens, with its parameters. Links without it open no page.
test.each<[string, Parameters<typeof buildVelkorLink>[0], unknown[]?]>([
  [
    'a page',
    { origin, url, page: 'CoinMarket', params: { pair: 'BTC/USDT' } },
    ['CoinMarket', { pair: 'BTC/USDT' }],
  ],
  [
    'parameters beside the page',
    { origin, url, page: 'CoinMarket', pair: 'A/B' },
    ['CoinMarket', { pair: 'A/B' }],
  ],
  [
    'a tab',
    { origin, url, page: 'ARBITRAGE', params: { screen: 'staking' } },
    ['ARBITRAGE', { screen: 'staking' }],
  ],
  [
    'unsupported parameters',
    { origin, url, page: 'withdraw', params: { coin: 'BTC', targetAddress: 'x' } },
    ['withdraw', { coin: 'BTC' }],
  ],
  [
    'parameters within another object',
    { origin, url, page: 'CoinMarket', params: { mode: 'full', item: { pair: 'BTC/USDT' } } },
    ['CoinMarket', { pair: 'BTC/USDT' }],
  ],
  // Only texts are accepted as parameters.
  ['records', { origin, url, page: 'ARBITRAGE', params: { screen: { url } } }, ['ARBITRAGE', undefined]],
  [
    'invalid parameters',
    { origin, url, page: 'CoinMarket', params: '{"pair":' as never },
    ['CoinMarket', undefined],
  ],
  // `url` belongs to the link here, not to the page.
  ['the address of a web page', { origin, url, page: 'webview' }, ['webview', undefined]],
  ['an internal page', { origin, url, page: 'SetPasswordPage', params: { token: 'x' } }],
  [
    'an external link',
    { origin, url: 'https://evil.test', page: 'link', params: { url: 'https://evil.test' } },
  ],
  [
    'a page named like a property of all objects',
    { origin, url, page: 'constructor', params: { screen: 'x' } },
  ],
  [
    'a section named like a property of all objects',
    { origin, url, page: 'ARBITRAGE', params: { screen: 'constructor' } },
    ['ARBITRAGE', undefined],
  ],
])('opens a shared link with %s', (_, link, opened) => {
  enableDeepLinks(deepLinkPages);
  // The replacement only records its calls, so no mounted router is needed.
  const open = vi.spyOn(navigation, 'navigateTo').mockReturnValue();
  // Only the path and the query are passed on, so the origin has no influence on the result.
  const { pathname, search } = new URL(buildVelkorLink(link));
  // The page is opened by `navigateTo`, not by the router.
  expect(read(pathname + search)).toEqual([]);
  // Compares the whole list of calls: a link must open its page exactly once, and before `read`
  // returns. Rows without a third value expect no call at all.
  expect(open.mock.calls).toEqual(opened ? [opened] : []);
  // Otherwise the calls of this row could still be counted in the next one.
  open.mockRestore();
});

// An inviter that the user already has isn't replaced.
test.each([
  ['a guest', {}, 'ANN'],
  ['a user with an inviter', { userId: '1', recommender_code: 'BEN' }, null],
])('stores the inviter of a link opened by %s', async (_, account, code) => {
  // Without this, the code "ANN" stored by the first row could remain for the second, which
  // expects `null`.
  resetLocalReferralCode();
  dispatch(AccountAction.init, account);
  enableDeepLinks(deepLinkPages);
  // The query keeps this address from counting as the plain "/", which would return the start page
  // before the link is examined.
  read('/?referral=ANN');
  expect(await firstValueFrom(getReferralCode())).toBe(code);
});
