/*
 * Checks the helpers around web pages: callbacks handed from one page to another, the navigation
 * bar, the frame that shows a page in a browser, and the notice about Apple's e-mail choice. The
 * frame is driven by hand, with load and message events fired at it, so no real page has to
 * answer. Two tests rely on the same rule: a second load means that the frame has left the page it
 * was given.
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
} from '@/base/spare/routes';
import { WebViewNavigator } from '@/component/web/WebViewNavigator';
import { WebViewPage } from '@/component/web/WebViewPage';
import { ApplePrivateEmail } from './ApplePrivateEmail';

/**
 * No device reports its safe area in a test, so the components get one without insets.
 */
const insets = { top: 0, right: 0, bottom: 0, left: 0 };
const wrapper = ({ children }: { children: ReactNode }) => (
  <SafeAreaInsetsContext value={insets}>{children}</SafeAreaInsetsContext>
);

test('a function for another page is kept until that page closes', () => {
  const first = vi.fn();
  const second = vi.fn();
  const ids = [first, second].map(setNavigationCallback);
  const page = renderHook(({ id }) => useRouteCallback(id), { initialProps: { id: ids[0] } });
  expect(page.result.current).toBe(first);
  // Rendering again with the same id must not use the callback up.
  page.rerender({ id: ids[0] });
  expect(page.result.current).toBe(first);
  // A change of id releases the first callback and picks up the second; closing the page then
  // releases that one too.
  page.rerender({ id: ids[1] });
  expect(page.result.current).toBe(second);
  expect(getNavigationCallback(ids[0])).toBeUndefined();
  page.unmount();
  expect(getNavigationCallback(ids[1])).toBeUndefined();
  removeNavigationCallback('');
  expect(getNavigationCallback('')).toBeUndefined();
});

test('the way through web pages is shown where there is one', async () => {
  const ways = { goBack: vi.fn(), goForward: vi.fn() };
  const bar = render(<WebViewNavigator canGoBack={false} canForward={false} {...ways} />, { wrapper });
  expect(screen.queryAllByRole('button')).toEqual([]);
  bar.rerender(<WebViewNavigator canGoBack={false} canForward {...ways} />);
  // With only the way forward open, the back button is absent rather than disabled.
  expect(screen.queryByRole('button', { name: 'Previous page' })).toBeNull();
  await userEvent.click(screen.getByRole('button', { name: 'Next page' }));
  expect(ways.goForward).toHaveBeenCalledOnce();
});

test('a page that a browser shows has led on: nobody knows where to', () => {
  const onAddress = vi.fn();
  render(<WebViewPage url="about:blank" onAddress={onAddress} />, { wrapper });
  // Addresses reported during the first rendering don't count here.
  onAddress.mockClear();
  const frame = screen.getByTitle('about:blank');
  fireEvent.load(frame);
  // The first load belongs to the given address. After the second, the frame may be anywhere, so
  // an empty address is reported in place of the old one.
  fireEvent.load(frame);
  expect(onAddress).toHaveBeenLastCalledWith('');
});

test('a web page in the app can ask for something and is answered; other windows are not heard', () => {
  const hear = vi.fn();
  render(<WebViewPage url="about:blank" onMessageCallback={hear} />, { wrapper });
  const frame = screen.getByTitle<HTMLIFrameElement>('about:blank');
  const page = { postMessage: vi.fn() };
  // Replaces the frame's window with a plain object, which can be named as the source of a message
  // and records what is posted back.
  Object.defineProperty(frame, 'contentWindow', { value: page });
  const tell = (data: string, source: unknown = page) =>
    window.dispatchEvent(Object.assign(new Event('message'), { data, source }));
  const message = JSON.stringify({ eventName: 'open', data: { id: 1 } });
  // Each of these fails for a different reason: the wrong window, text that isn't JSON, and an
  // object without an event name.
  tell(message, window);
  tell('no JSON');
  tell('{}');
  expect(hear).not.toHaveBeenCalled();
  tell(message);
  expect(hear).toHaveBeenCalledExactlyOnceWith({
    eventName: 'open',
    data: { id: 1 },
    postMessage: expect.any(Function),
  });
  // The listener is given its own way to answer, which takes an object and posts it as JSON text:
  // { done: true } arrives as '{"done":true}'.
  const { postMessage: answerPage } = hear.mock.lastCall?.[0] ?? {};
  answerPage({ done: true });
  expect(page.postMessage).toHaveBeenCalledWith('{"done":true}', '*');
  // Whoever the page has led to speaks from the same window.
  fireEvent.load(frame);
  // The same window and message as before, but after the second load the count of calls has to
  // stay at one.
  fireEvent.load(frame);
  tell(message);
  expect(hear).toHaveBeenCalledOnce();
});

test('the notice on private e-mail addresses names the choice to take', () => {
  const { container } = render(<ApplePrivateEmail />);
  // The sentence runs across nested text elements, so it is matched in the container's whole text;
  // a query for a single element would not find it.
  expect(container.textContent).toMatch(/choose Share My Email\./);
});
