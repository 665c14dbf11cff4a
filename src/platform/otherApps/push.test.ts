import { expect, test, vi } from 'vitest';
// The version for phones: without the extension, tests would load the one for browsers.
import { onPushTapped } from './push.ts';

const phone = vi.hoisted(() => ({ tap: (_response: unknown) => {}, last: null as unknown }));
vi.mock('expo-notifications', () => ({
  addNotificationResponseReceivedListener: (listener: typeof phone.tap) => {
    phone.tap = listener;
  },
  clearLastNotificationResponse: () => {
    phone.last = null;
  },
  getLastNotificationResponse: () => phone.last,
}));

let lastId = 0;
const tapped = (content: object, trigger: object | null) => ({
  notification: { request: { identifier: String(++lastId), content, trigger } },
});
const page = { type: 'page', page: 'CoinMarketPushPage' };

test('returns the data of a tapped notification, wherever the system stores it', async () => {
  // iPhones deliver the data in `trigger`, Android in `content`.
  phone.last = tapped({ data: null }, { type: 'push', payload: { aps: {}, ...page } });
  const open = vi.fn();
  await onPushTapped(open);
  expect(open).toHaveBeenCalledExactlyOnceWith({ aps: {}, ...page });
  expect(phone.last).toBeNull();

  // Data in `content` comes first. Without any data, the result is empty.
  phone.tap(tapped({ data: page }, { type: 'push', payload: { body: page } }));
  phone.tap(tapped({ data: page }, { type: 'push', remoteMessage: {} }));
  phone.tap(tapped({}, null));
  expect(open.mock.calls.slice(1)).toEqual([[page], [page], [{}]]);
});

test('opens the page of the notification that started the app only once', async () => {
  const first = tapped({ data: page }, null);
  const open = vi.fn();
  // At the next start, Android reports the same tap again.
  for (const _start of ['by the tap', 'anew']) {
    phone.last = first;
    await onPushTapped(open);
  }
  phone.tap(first);
  expect(open).toHaveBeenCalledOnce();
});
