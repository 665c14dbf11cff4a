import { expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { shellArea } from '@/app/area';
import type { WebFrameProps } from '@/component/web/WebFrame';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { tellUserChange } from '@/network/user/userChange';
import WebPage from './WebPage';

const clearCookies = vi.hoisted(() => vi.fn());
const opened = vi.hoisted(() => vi.fn<(page: Pick<WebFrameProps, 'url' | 'isForgotten'>) => void>());
vi.mock('react-native', async (original) => ({
  ...(await original<object>()),
  TurboModuleRegistry: { get: (name: string) => (name === 'Networking' ? { clearCookies } : null) },
}));
vi.mock('@/platform/webCookies', () => import('@/platform/webCookies.ts'));
vi.mock('@/component/web/webFrameView', () => ({
  WebFrameView: ({ url, isForgotten }: WebFrameProps) => {
    opened({ url, isForgotten });
    return null;
  },
}));

test('on a phone, the next user is signed in on no page as this one', () => {
  for (const start of shellArea.start ?? []) start();
  expect(clearCookies).not.toHaveBeenCalled();
  tellUserChange();
  expect(clearCookies).toHaveBeenCalledOnce();
});

test.each([
  ['https://cards.test/bind', true],
  [new URL('/help', getHostConfig().webHost).href, false],
])('of %s nothing stays on the phone: %s', async (url, isForgotten) => {
  await openPageForTests({ main: () => 'Home', webview: WebPage }, 'webview', { url });
  await vi.waitFor(() => expect(opened).toHaveBeenLastCalledWith({ url, isForgotten }));
});
