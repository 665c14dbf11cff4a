/*
 * Tests the variant of `openAuthPage` that opens a browser window. `window.open` is replaced by a
 * fake popup, and messages are dispatched by hand with a chosen origin and source.
 */
import { expect, test, vi } from 'vitest';
import { openAuthPage } from './openAuthPage';

const redirectUrl = 'https://go.velkor.test/sl/download?page=google';

const openWindow = () => {
  const popup = { closed: false, close: vi.fn() };
  vi.spyOn(window, 'open').mockReturnValue(popup as unknown as Window);
  // The defaults describe a valid message, so each call needs to name only what is wrong with it.
  // An explicit undefined also selects the default origin.
  const sendMessage = (data: unknown, origin = 'https://go.velkor.test', source: unknown = popup) =>
    window.dispatchEvent(Object.assign(new Event('message'), { data, origin, source }));
  return { popup, sendMessage };
};

test('accepts the address only from the opened window and the expected site', async () => {
  const { popup, sendMessage } = openWindow();
  const address = openAuthPage('https://google.test/', redirectUrl);
  sendMessage('from another site', 'https://evil.test');
  sendMessage('from another window', undefined, window);
  // Has the right window and site, but its data isn't a string.
  sendMessage({ no: 'text' });
  sendMessage('the address');
  // Arrives after the promise has settled and the listener is gone, so the popup isn't closed a
  // second time.
  sendMessage('too late');
  expect(await address).toBe('the address');
  expect(popup.close).toHaveBeenCalledOnce();
});

test('resolves to undefined if the user closes the window, and fails if it is blocked', async () => {
  const { popup } = openWindow();
  const address = openAuthPage('https://google.test/', redirectUrl);
  // No event reports this. The timer that checks every 500 ms notices it, so the test waits for up
  // to half a second.
  popup.closed = true;
  expect(await address).toBeUndefined();

  vi.spyOn(window, 'open').mockReturnValue(null);
  await expect(openAuthPage('https://google.test/', redirectUrl)).rejects.toMatch(
    /blocked the sign-in window/,
  );
});
