/*
 * Feeds codes, payloads and offers to the link functions and checks which navigation results, not
 * the steps in between. `navigate` and `navigateTo` are replaced by one shared mock, whose calls
 * show the target and its parameters. The setup before each test fixes the web host, the clock and
 * the list of pages that links may open, and the expected results depend on all three. Parsers of
 * addresses, routes and errors are checked by their return values instead.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { enableDeepLinks } from '@/base/route/deepLinks';
import * as navigation from '@/base/route/navigation';
import { getPageFromMap, readDottedRoute } from '@/base/spare/routes';
import { navigateConvert } from '@/component/spare/navigateConvert';
import { formatterToString } from '@/component/toast/formatterToString';
import { md5Encrypt } from '@/network/crypto/md5';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { getHostConfig, HostConfigManager } from '@/network/host/HostConfigManager';
import { Constants } from '@/platform/build/constants';
import * as phone from '@/platform/otherApps/openUrl';
import { Commons } from './Commons';
import { openActivity } from './openActivity';
import { QRCodeResult } from './qrLink';

/** Gets the arguments of each navigation. */
const opened = vi.fn();
beforeEach(() => {
  HostConfigManager.shared.config = { ...getHostConfig(), webHost: 'https://velkor.test/webHost' };
  // 1000 seconds, so that codes with `t=1001` are still valid.
  vi.useFakeTimers({ now: 1_000_000, toFake: ['Date'] });
  setDependenciesForTests('https://velkor.test');
  // The mock is shared by all tests. Without this, `calls[0]` could be a navigation of an earlier
  // test.
  opened.mockClear();
  vi.spyOn(navigation, 'navigate').mockImplementation(opened);
  vi.spyOn(navigation, 'navigateTo').mockImplementation(opened);
  // Pages that links may open, with the parameters that they may set.
  enableDeepLinks(
    new Map([
      ['AppAbout', []],
      ['CoinMarket', ['pair']],
      ['webview', ['url']],
      ['DebugPage', []],
    ]),
  );
});
afterEach(() => vi.useRealTimers());

/**
 * Appends the last 8 characters of the MD5 hash of everything before "&v=". The link must already
 * have a query, as the checksum is joined with "&".
 */
const signed = (link: string) => `${link}&v=${md5Encrypt(link).slice(-8)}`;

// `t` is the expiry in seconds, and `v` a checksum. Codes of "dunra", another edition of the app, are invalid. For pages of the
// exchange, the result is "toWebView".
test.each([
  [signed('velkor://qr/abc?t=1001'), 'abc'],
  [signed('velkor://qr/abc?t=1000'), QRCodeResult.expired],
  [signed('velkor://qr/abc?x=1'), QRCodeResult.expired],
  [signed('velkor://qr/?t=1001'), QRCodeResult.invalid],
  ['velkor://qr/abc?t=1001&v=00000000', QRCodeResult.invalid],
  [signed('dunra://qr/abc?t=1001'), QRCodeResult.invalid],
  ['https://velkor.test/gift', 'toWebView'],
  ['https://www.velkor.test/gift', 'toWebView'],
  ['https://velkor.test.evil.com/gift', QRCodeResult.invalid],
  ['javascript://velkor.test/%0aalert(1)', QRCodeResult.invalid],
  ['no link', QRCodeResult.invalid],
  [undefined, QRCodeResult.invalid],
])('reads the code %s as %s', (link, result) => {
  // The clock stands at second 1000, so `t=1000` has already expired and `t=1001` has not. A code
  // without `t` counts as expired, and one without an id as invalid, even if its checksum is
  // right.
  expect(Commons.extractQRCodeId(link)).toBe(result);
});

// Without an expected page, nothing opens. "webview" shows pages of the exchange in the app, "link" opens others in the browser.
test.each([
  ['type=page&page=AppAbout&title=x', ['AppAbout', undefined]],
  ['type=page&page=CoinMarket&pair=BTC/USDT&symbol=x', ['CoinMarket', { pair: 'BTC/USDT' }]],
  ['type=page&page=TwoStepVerify', undefined],
  ['type=page', undefined],
  ['type=other&page=AppAbout', undefined],
  ['type=url&url=https://velkor.test\\@evil.test/', ['webview', { url: 'https://velkor.test/@evil.test/' }]],
  ['type=url&url=https://evil.test/', ['link', { url: 'https://evil.test/' }]],
  ['type=url&url=tel:110', undefined],
])('the payload %s opens %j', (query, expected) => {
  Commons.formatterStringWithValues(query);
  expect(opened.mock.calls[0]).toEqual(expected);
});

// The disabled case must run first: calls aren't cleared in between, so the final count covers
// both payloads.
test('the debug page opens only if debugging is enabled', () => {
  Constants.debugSettingEnabled = false;
  Commons.formatterStringWithValues('type=page&page=DebugPage');
  expect(opened).not.toHaveBeenCalled();
  Constants.debugSettingEnabled = true;
  Commons.formatterStringWithValues('type=page&page=DebugPage');
  expect(opened).toHaveBeenCalledOnce();
});

test('never opens scripts in links', async () => {
  // The leading space checks that whitespace doesn't hide the scheme.
  await expect(phone.openUrl(' javascript:alert(1)')).rejects.toThrow('not safe');
  expect(await phone.canOpenUrl('data:text/html,x')).toBe(false);
});

// `true` keeps a prefix such as "kaspa:", which is part of some coins' addresses. Prefixes with "//" are always removed.
test.each([
  ['bitcoin:bc1qxy?amount=1', false, 'bc1qxy'],
  ['ethereum:0xab@1', false, '0xab'],
  [' kaspa:qqab ', true, 'kaspa:qqab'],
  ['TXab', false, 'TXab'],
  ['ethereum:0xTOKEN@1/transfer?address=0xab&uint256=1', false, '0xab'],
  ['ethereum:0xTOKEN/approve?address=0xab', false, ''],
  ['ton://transfer/UQab?amount=1', true, 'UQab'],
  ['bitcoin://bc1qxy', false, 'bc1qxy'],
  ['https://velkor.test/bc1qxy', false, ''],
  ['velkor://qr/abc?t=1', false, ''],
])('reads the address in %s', (text, remainColon, address) => {
  // "ethereum:0xab@1" is cut at "@" and then at the colon, leaving "0xab". In
  // "ethereum:0xTOKEN/approve", a slash remains, so the result is empty.
  expect(Commons.extractAddress(text, remainColon)).toBe(address);
});

test('converts dotted routes', async () => {
  // Each dot adds a level of `screen` and `params`, and the given parameters go to the innermost
  // page.
  expect(readDottedRoute('A.B.C', { x: 1 })).toEqual([
    'A',
    { screen: 'B', params: { screen: 'C', params: { x: 1 } } },
  ]);
  // Page A with page B inside it has become page X with Y.
  const renamedPages = { 'A-B': 'X-Y' };
  // A key of the map joins an outer page and the page inside it. Deeper levels, here C, stay as
  // they are.
  expect(
    getPageFromMap('A', { screen: 'B', params: { screen: 'C', params: { x: 1 } } }, renamedPages),
  ).toEqual(['X', { screen: 'Y', params: { screen: 'C', params: { x: 1 } } }]);
  // "A-Z" isn't in the map, so the route comes back unchanged.
  expect(getPageFromMap('A', { screen: 'Z' }, renamedPages)).toEqual(['A', { screen: 'Z' }]);
  await navigateConvert('main.TRADE');
  await navigateConvert('webview', { url: 'https://a', title: 'A' });
  expect(opened.mock.calls).toEqual([
    ['main', { screen: 'TRADE', params: undefined }],
    ['webview', { url: 'https://a', title: 'A' }],
  ]);
});

// A message takes precedence over the JSON form, and a code is added on its own line only if there
// is one.
test.each([
  ['text', 'text'],
  [undefined, 'error is undefined'],
  [{ code: 5, message: 'no' }, 'no\nCode: 5'],
  [{ message: 'no' }, 'no'],
  [{ a: 1 }, '{"a":1}'],
])('describes %o as %s', (error, text) => expect(formatterToString(error)).toBe(text));

test.each([
  ['https://velkor.test/gift', ['webview', { url: 'https://velkor.test/gift' }]],
  ['CoinMarket?pair=BTC/USDT&amount=1', ['CoinMarket', { pair: 'BTC/USDT' }]],
  ['webview?url=https://velkor.test/gift?id=1', ['webview', { url: 'https://velkor.test/gift?id=1' }]],
  ['AppAbout', ['AppAbout', undefined]],
  ['TwoStepVerify', undefined],
  ['javascript:alert(1)', undefined],
])('the offer %s opens %j', (url, expected) => {
  // An offer holds either a web address or a page name with a query. Only the first "?" separates
  // the two, so the second one in the `webview` row stays in the address.
  openActivity({ url });
  expect(opened.mock.calls[0]).toEqual(expected);
});
