import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { enableDeepLinks } from '@/base/route/deepLinks';
import * as navigation from '@/base/route/navigation';
import { Commons } from '@/component/link/Commons';
import { openActivity } from '@/component/link/openActivity';
import { Constants } from '@/platform/build/constants';
import { linking } from './addresses';
import { deepLinkPages, pushMessageParams } from './pages';

const url = 'https://evil.example/login';
const query = `?url=${encodeURIComponent(url)}`;

const { os } = Constants;
const opened = vi.fn();
beforeEach(() => {
  opened.mockClear();
  vi.spyOn(navigation, 'navigate').mockImplementation(opened);
  vi.spyOn(navigation, 'navigateTo').mockImplementation(opened);
});
afterEach(() => {
  Object.assign(Constants, { os });
  vi.restoreAllMocks();
});

const openAddress = (address: string) => linking.getStateFromPath?.(address, linking.config as never);

// The route "link" opens the browser. Within the app, an external page could look like one of the exchange.

test('a link that starts the app waits until the account is known, then opens in the browser', () => {
  Object.assign(Constants, { os: 'ios' });
  expect(openAddress(`/webview${query}`)).toBeUndefined();
  expect(opened).not.toHaveBeenCalled();
  // Called by the app once the account is known.
  enableDeepLinks(deepLinkPages);
  expect(opened.mock.calls).toEqual([['link', { url }]]);
});

test.each<[string, () => unknown]>([
  ['a link', () => openAddress(`webview${query}`)],
  ['a link to another page that shows web pages', () => openAddress(`/GridV4FuturesBonusTaskPage${query}`)],
  [
    'a shared page',
    () =>
      openAddress(
        `/?${new URLSearchParams({ page: 'webview', params: JSON.stringify({ url }) }).toString()}`,
      ),
  ],
  ['a tapped push message', () => Commons.openPayload({ type: 'url', url })],
  // `pushMessageParams`: parameters that only push messages of the exchange may set, in addition to those of links.
  ['a push message of the exchange', () => Commons.openPayload({ type: 'url', url }, pushMessageParams)],
  ['a payload as text', () => Commons.formatterStringWithValues(`type=url&url=${url}`)],
  ['an offer', () => openActivity({ url })],
])('%s opens an external page in the browser', async (_, act) => {
  enableDeepLinks(deepLinkPages);
  for (const platform of ['ios', 'web']) {
    Object.assign(Constants, { os: platform });
    opened.mockClear();
    // The pages that the app itself opens for an address. Undefined for other sources.
    const state = act();
    expect(JSON.stringify(state ?? '')).not.toContain('evil');
    await vi.waitFor(() => expect(opened.mock.calls).toEqual([['link', { url }]]));
  }
});

test("ignores scanned codes that don't belong to the exchange", () => {
  // The second code has the app's scheme, but not the checksum of the exchange's codes.
  for (const code of [url, `velkor://webview${query}`]) Commons.extractQRCodeId(code);
  expect(opened).not.toHaveBeenCalled();
});
