/*
 * Tests what external sign-in needs from web pages: callbacks that one page keeps for another
 * under an id, the browsing buttons, the embedded page, and the notice about Apple's private
 * addresses. The embedded page is never really visited. Instead, the tests fire `load` events on
 * its frame and `message` events on the window, and check what `WebViewPage` passes on.
 */
import { fireEvent, render, renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ReactNode } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { expect, test, vi } from 'vitest';
import {
  getNavigationCallback,
  removeNavigationCallback,
  setNavigationCallback,
  useRouteCallback,
} from '@/base/spare/routeCallbacks';
import { WebViewNavigator } from '@/component/web/WebViewNavigator';
import { WebViewPage } from '@/component/web/WebViewPage';
import { ApplePrivateEmail } from './ApplePrivateEmail';

/**
 * Supplies fixed insets through the context, so that no provider has to measure the screen first.
 */
const insets = { top: 0, right: 0, bottom: 0, left: 0 };
const wrapper = ({ children }: { children: ReactNode }) => (
  <SafeAreaInsetsContext value={insets}>{children}</SafeAreaInsetsContext>
);

test('keeps a callback for another page until that page closes', () => {
  const first = vi.fn();
  const second = vi.fn();
  // The ids are in the order of the callbacks: `ids[0]` stands for `first`, `ids[1]` for `second`.
  const ids = [first, second].map(setNavigationCallback);
  const page = renderHook(({ id }) => useRouteCallback(id), { initialProps: { id: ids[0] } });
  expect(page.result.current).toBe(first);
  // Rendering again with the same id must not discard the callback. Only another id or closing the
  // page does.
  page.rerender({ id: ids[0] });
  expect(page.result.current).toBe(first);
  // The page gets another callback, which discards the first one.
  page.rerender({ id: ids[1] });
  expect(page.result.current).toBe(second);
  expect(getNavigationCallback(ids[0])).toBeUndefined();
  page.unmount();
  expect(getNavigationCallback(ids[1])).toBeUndefined();
  // An empty id means that there is no callback.
  removeNavigationCallback('');
  expect(getNavigationCallback('')).toBeUndefined();
});

test('shows the buttons only for available directions', async () => {
  const navigation = { goBack: vi.fn(), goForward: vi.fn() };
  const bar = render(<WebViewNavigator canGoBack={false} canForward={false} {...navigation} />, { wrapper });
  expect(screen.queryAllByRole('button')).toEqual([]);
  bar.rerender(<WebViewNavigator canGoBack={false} canForward {...navigation} />);
  expect(screen.queryByRole('button', { name: 'Previous page' })).toBeNull();
  await userEvent.click(screen.getByRole('button', { name: 'Next page' }));
  expect(navigation.goForward).toHaveBeenCalledOnce();
});

test('reports an unknown address after the embedded page has navigated', () => {
  const onAddress = vi.fn();
  render(<WebViewPage url="about:blank" onAddress={onAddress} />, { wrapper });
  // Forgets calls made while rendering, so only the loads below can satisfy the check.
  onAddress.mockClear();
  const frame = screen.getByTitle('about:blank');
  // The first load is that of the given address, the second one a navigation by the page.
  fireEvent.load(frame);
  fireEvent.load(frame);
  expect(onAddress).toHaveBeenLastCalledWith('');
});

test('answers messages of the embedded page, and ignores other windows', () => {
  const handleMessage = vi.fn();
  render(<WebViewPage url="about:blank" onMessageCallback={handleMessage} />, { wrapper });
  const frame = screen.getByTitle<HTMLIFrameElement>('about:blank');
  const page = { postMessage: vi.fn() };
  // Replaces the frame's window by an object that records answers. It is also the default source
  // of `sendMessage`, as a message counts as the page's own only if it comes from this window.
  Object.defineProperty(frame, 'contentWindow', { value: page });
  const sendMessage = (data: string, source: unknown = page) =>
    window.dispatchEvent(Object.assign(new Event('message'), { data, source }));
  const message = JSON.stringify({ eventName: 'open', data: { id: 1 } });
  // Three messages to ignore: a valid one from another window, one that isn't JSON, and one
  // without an `eventName`. Events are dispatched synchronously, so the check needs no waiting.
  sendMessage(message, window);
  sendMessage('no JSON');
  sendMessage('{}');
  expect(handleMessage).not.toHaveBeenCalled();
  sendMessage(message);
  expect(handleMessage).toHaveBeenCalledExactlyOnceWith({
    eventName: 'open',
    data: { id: 1 },
    postMessage: expect.any(Function),
  });
  // The handler gets a function to answer with, which turns the value into JSON before posting it
  // to the page.
  const { postMessage: answerPage } = handleMessage.mock.lastCall?.[0] ?? {};
  answerPage({ done: true });
  expect(page.postMessage).toHaveBeenCalledWith('{"done":true}', '*');
  // The second load is a navigation, after which another site may send messages from the same window.
  fireEvent.load(frame);
  fireEvent.load(frame);
  // The same message was accepted before the navigation, so the count has to stay at one.
  sendMessage(message);
  expect(handleMessage).toHaveBeenCalledOnce();
});

test('the notice about private email addresses names the option to select', () => {
  const { container } = render(<ApplePrivateEmail />);
  // `textContent` joins the texts of nested elements, so the sentence is found even if the
  // option's name has an element of its own.
  expect(container.textContent).toMatch(/choose Share My Email\./);
});
