import { expect, test, vi } from 'vitest';
import { openAuthPage } from './openAuthPage';

const returnsTo = 'https://go.velkor.test/sl/download?page=google';

const openWindow = () => {
  const opened = { closed: false, close: vi.fn() };
  vi.spyOn(window, 'open').mockReturnValue(opened as unknown as Window);
  const tell = (data: unknown, origin = 'https://go.velkor.test', source: unknown = opened) =>
    window.dispatchEvent(Object.assign(new Event('message'), { data, origin, source }));
  return { opened, tell };
};

test('only the opened window is heard, and only on the site where it has to come back', async () => {
  const { opened, tell } = openWindow();
  const address = openAuthPage('https://google.test/', returnsTo);
  tell('from another site', 'https://evil.test');
  tell('from another window', undefined, window);
  tell({ no: 'text' });
  tell('the address');
  tell('too late');
  expect(await address).toBe('the address');
  expect(opened.close).toHaveBeenCalledOnce();
});

test('who closes the window has given up; a blocked window says so', async () => {
  const { opened } = openWindow();
  const address = openAuthPage('https://google.test/', returnsTo);
  opened.closed = true;
  expect(await address).toBeUndefined();

  vi.spyOn(window, 'open').mockReturnValue(null);
  await expect(openAuthPage('https://google.test/', returnsTo)).rejects.toMatch(/blocked the sign-in window/);
});
