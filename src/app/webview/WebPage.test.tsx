import { act, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import type { WebFrameProps } from '@/component/web/WebFrame';
import { getHostConfig } from '@/network/host/HostConfigManager';
import WebPage from './WebPage';

/** Replaces the web view. `move` reports that the user has navigated to another page in it. */
const frame = vi.hoisted((): { move?: WebFrameProps['onMove'] } => ({}));
vi.mock('@/component/web/webFrameView', () => ({
  WebFrameView: ({ onMove }: WebFrameProps) => {
    frame.move = onMove;
    return null;
  },
}));

test('a page of the exchange shows the given title, and external pages show their host', async () => {
  const url = new URL('/help', getHostConfig().webHost).href;
  await openPageForTests({ main: () => 'Home', webview: WebPage }, 'webview', { url, title: 'Help' });
  expect(await screen.findByText('Help')).toBeTruthy();
  act(() => frame.move?.({ url: 'https://stranger.test/x', canGoBack: true, canGoForward: false }));
  expect(screen.queryByText('Help')).toBeNull();
  expect(screen.getByText('stranger.test')).toBeTruthy();
  // In browsers, `url` is always empty, as they don't reveal the address of a page in a frame.
  act(() => frame.move?.({ url: '', canGoBack: false, canGoForward: false }));
  expect(screen.queryByText('stranger.test')).toBeNull();
  expect(screen.getByText('Help')).toBeTruthy();
});
