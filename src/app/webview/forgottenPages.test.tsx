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

const clearCookies = vi.hoisted(() => vi.fn());
const opened = vi.hoisted(() => vi.fn<(page: Pick<WebFrameProps, 'url' | 'isForgotten'>) => void>());
vi.mock('react-native', async (original) => ({
  ...(await original<object>()),
  TurboModuleRegistry: { get: (name: string) => (name === 'Networking' ? { clearCookies } : null) },
}));
vi.mock('@/platform/store/webCookies', () => import('@/platform/store/webCookies.ts'));
vi.mock('@/component/web/webFrameView', () => ({
  WebFrameView: ({ url, isForgotten }: WebFrameProps) => {
    opened({ url, isForgotten });
    return null;
  },
}));

const drawn = vi.hoisted(() => vi.fn<(page: WebViewProps) => void>());
vi.mock('react-native-webview', () => ({
  WebView: (page: WebViewProps) => {
    drawn(page);
    return null;
  },
}));
const { isIos } = Constants;
afterEach(() => void Object.assign(Constants, { isIos }));

test('on a phone, the next user is signed in on no page as this one', () => {
  const shell = areas.find(({ name }) => name === 'app');
  for (const start of shell?.start ?? []) start();
  expect(clearCookies).not.toHaveBeenCalled();
  notifyUserChange();
  expect(clearCookies).toHaveBeenCalledOnce();
});

test.each([
  ['https://cards.test/bind', true],
  [new URL('/help', getHostConfig().webHost).href, false],
])('of %s nothing stays on the phone: %s', async (url, isForgotten) => {
  await openPageForTests({ main: () => 'Home', webview: WebPage }, 'webview', { url });
  await vi.waitFor(() => expect(opened).toHaveBeenLastCalledWith({ url, isForgotten }));
});

const drawOwnPage = async () => {
  const { WebFrameView } = await import('@/component/web/webFrameView.tsx');
  render(
    <WebFrameView
      ref={{ current: null }}
      url="https://own.test"
      isOwn
      onMove={() => {}}
      onMessage={() => {}}
    />,
  );
  return drawn.mock.lastCall?.[0] ?? {};
};

test.each([true, false])('on an iPhone (%s), no page keeps its cookies', async (isIphone) => {
  Object.assign(Constants, { isIos: isIphone });
  expect((await drawOwnPage()).incognito ?? false).toBe(isIphone);
});

test('a site finds nothing from another view in its store, and all that it has stored in this one', async () => {
  const { injectedJavaScriptBeforeContentLoaded: script = '' } = await drawOwnPage();
  const openPage = () => void runInThisContext(script);
  localStorage.setItem('user', 'the one before');
  sessionStorage.clear();
  openPage();
  expect(localStorage).toHaveLength(0);
  localStorage.setItem('user', 'this one');
  openPage();
  expect(localStorage.getItem('user')).toBe('this one');
  localStorage.clear();
  sessionStorage.clear();
});
