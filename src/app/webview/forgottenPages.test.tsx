/*
 * Checks that web pages leave no data of one user to the next, through cookies, incognito views
 * and cleared storage. Two layers are replaced by recorders: `opened` receives what `WebPage`
 * hands to its frame, and `onRender` what the frame for phones hands to the web view package.
 */
import { runInThisContext } from 'node:vm';
import { render } from '@testing-library/react';
import type { WebViewProps } from 'react-native-webview';
import { afterEach, expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { areas } from '@/app/areas';
import type { WebFrameProps } from '@/component/web/WebFrame';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { notifyUserChange } from '@/network/user/userChange';
import { Constants } from '@/platform/build/constants';
import WebPage from './WebPage';

/**
 * Vitest moves `vi.mock` above the imports, so the spies used in its factories must be hoisted as
 * well. Ordinary constants might not be initialised yet.
 */
const clearCookies = vi.hoisted(() => vi.fn());
const opened = vi.hoisted(() => vi.fn<(page: Pick<WebFrameProps, 'url' | 'isIncognito'>) => void>());
// Keeps the rest of the module and replaces only the registry: `Networking` yields the spy, any
// other name null.
vi.mock('react-native', async (original) => ({
  ...(await original<object>()),
  TurboModuleRegistry: { get: (name: string) => (name === 'Networking' ? { clearCookies } : null) },
}));
// The version for phones. By default, tests load the one for browsers.
vi.mock('@/platform/store/webCookies', () => import('@/platform/store/webCookies.ts'));
// Replaces the version for browsers. `renderOwnPage` renders the one for phones.
vi.mock('@/component/web/webFrameView', () => ({
  WebFrameView: ({ url, isIncognito }: WebFrameProps) => {
    opened({ url, isIncognito });
    return null;
  },
}));

const onRender = vi.hoisted(() => vi.fn<(page: WebViewProps) => void>());
vi.mock('react-native-webview', () => ({
  WebView: (page: WebViewProps) => {
    onRender(page);
    return null;
  },
}));
/**
 * The tests change the shared `Constants`, so the original value is kept here and restored after
 * each test.
 */
const { isIos } = Constants;
afterEach(() => void Object.assign(Constants, { isIos }));

test('clears cookies of web pages when the user changes', () => {
  const appArea = areas.find(({ name }) => name === 'app');
  for (const start of appArea?.start ?? []) start();
  // The start steps alone must keep the cookies, or they would be lost at each start of the app.
  expect(clearCookies).not.toHaveBeenCalled();
  notifyUserChange();
  expect(clearCookies).toHaveBeenCalledOnce();
});

test.each([
  // Another company's site, and a page of the exchange itself.
  ['https://cards.test/bind', true],
  [new URL('/help', getHostConfig().webHost).href, false],
])('%s opens without storing data: %s', async (url, isIncognito) => {
  await openPageForTests({ main: () => 'Home', webview: WebPage }, 'webview', { url });
  await vi.waitFor(() => expect(opened).toHaveBeenLastCalledWith({ url, isIncognito }));
});

const renderOwnPage = async () => {
  // The version for phones.
  const { WebFrameView } = await import('@/component/web/webFrameView.tsx');
  // Rendered with `isOwn`, so that an incognito view can't be explained by an external site.
  render(
    <WebFrameView
      ref={{ current: null }}
      url="https://own.test"
      isOwn
      onMove={() => {}}
      onMessage={() => {}}
    />,
  );
  return onRender.mock.lastCall?.[0] ?? {};
};

test.each([true, false])(
  "all web pages are incognito on iPhones, where cookies can't be cleared (iPhone: %s)",
  async (isIphone) => {
    Object.assign(Constants, { isIos: isIphone });
    // A missing `incognito` counts as false.
    expect((await renderOwnPage()).incognito ?? false).toBe(isIphone);
  },
);

test("clears a site's storage when a new view opens, but not during navigations within it", async () => {
  // If no script were injected, the empty default would leave the stored entry in place, and the
  // check for an empty storage would fail.
  const { injectedJavaScriptBeforeContentLoaded: script = '' } = await renderOwnPage();
  // The script finds its own mark in the session storage, which is new in each view.
  const openPage = () => void runInThisContext(script);
  localStorage.setItem('user', 'the one before');
  sessionStorage.clear();
  // With an empty session storage, this run stands for a new view and removes the entry. The
  // second run finds the mark, so the entry written in between stays.
  openPage();
  expect(localStorage).toHaveLength(0);
  localStorage.setItem('user', 'this one');
  openPage();
  expect(localStorage.getItem('user')).toBe('this one');
  localStorage.clear();
  sessionStorage.clear();
});
