/*
 * Tests the encrypted web store against a browser made of stubs. `openBrowser` supplies an empty
 * database and cookie jar, which outlive a page, while `loadStore` imports the store anew and so
 * drops what a page holds in memory; a reload is a second `loadStore` without `openBrowser`. The
 * store imported at the top acts as one lasting page, shared by the tests that use it directly.
 */
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { minute } from '@/network/clock/spans';
import { secureStore } from './secureStore.web';

/** The simulated database doesn't respond. */
let isUnresponsive = false;
/** Simulates IndexedDB as far as the store uses it. `closeConnections` closes all connections, as browsers sometimes do. */
const createDatabase = () => {
  const entries = new Map<string, unknown>();
  const objectStore = () => ({
    get: (name: string) => ({ result: entries.get(name) }),
    put: (value: unknown, name: string) => entries.set(name, value),
    delete: (name: string) => entries.delete(name),
    add: (value: unknown, name: string) => entries.set(name, value),
  });
  // A connection works while its number equals this count. After the first one, `closeConnections`
  // raises the count to 2, so connection 1 throws, and the store's retry opens number 3.
  let connections = 0;
  const connect = () => {
    connections += 1;
    const connection = connections;
    return {
      transaction: () => {
        // Only the latest connection works, and none after `closeConnections`.
        if (connection !== connections)
          throw new DOMException('The connection is closing', 'InvalidStateError');
        const transaction = Object.assign(new EventTarget(), { objectStore });
        // Fires in a later task, after the store has sent its request and added its `complete`
        // listener.
        if (!isUnresponsive) setTimeout(() => transaction.dispatchEvent(new Event('complete')));
        return transaction;
      },
    };
  };
  const open = () => {
    const request = Object.assign(new EventTarget(), { result: connect() });
    setTimeout(() => request.dispatchEvent(new Event('success')));
    return request;
  };
  const closeConnections = () => {
    connections += 1;
  };
  return { storedEntries: entries, open, closeConnections };
};

/** Simulates `document.cookie`. */
const createCookies = () => {
  const cookies = new Map<string, { text: string; end: number }>();
  return {
    get cookie() {
      const valid = [...cookies].filter(([, { end }]) => end > Date.now());
      return valid.map(([name, { text }]) => `${name}=${text}`).join('; ');
    },
    set cookie(entry) {
      // For `session_pulse` with `max-age=600`, `end` lies 600,000 ms ahead. Without `max-age`, as
      // for `session_mark`, the last group is undefined and `end` becomes Infinity, by which
      // `endSession` finds it.
      const [, name = '', text = '', , seconds = Infinity] =
        /^(.+?)=(.*?);(.*max-age=(\d+))?/.exec(entry) ?? [];
      cookies.set(name, { text, end: Date.now() + Number(seconds) * 1000 });
    },
    /** Deletes cookies without an expiry, as browsers do when they close. */
    endSession: () => cookies.forEach(({ end }, name) => end === Infinity && cookies.delete(name)),
  };
};

const openBrowser = () => {
  const database = createDatabase();
  const cookies = createCookies();
  vi.stubGlobal('indexedDB', { open: database.open });
  vi.stubGlobal('document', cookies);
  vi.stubGlobal('location', { protocol: 'https:' });
  return { ...database, cookies };
};
/** The store of a newly loaded page. */
const loadStore = async () => {
  vi.resetModules();
  return (await import('./secureStore.web')).secureStore;
};

beforeAll(() => {
  // Replaces the channel on which the store notifies other tabs.
  vi.stubGlobal(
    'BroadcastChannel',
    class {
      postMessage() {}
    },
  );
});
afterAll(() => vi.unstubAllGlobals());

test('encrypts stored texts, and reopens a connection that the browser has closed', async () => {
  const { storedEntries: entries, closeConnections } = openBrowser();
  await secureStore.set('tokens', 'first');
  closeConnections();
  await secureStore.set('tokens', 'second');
  closeConnections();
  expect(await secureStore.get('tokens')).toBe('second');
  expect(entries.get('tokens')).toMatchObject({ iv: expect.any(Uint8Array), data: expect.any(ArrayBuffer) });
  await secureStore.remove('tokens');
  expect(await secureStore.get('tokens')).toBeUndefined();
});

test('texts stored for a session are unreadable after the browser was closed', async () => {
  const { cookies } = openBrowser();
  await (await loadStore()).set('tokens', 'first', true);
  expect(await (await loadStore()).get('tokens')).toBe('first');
  cookies.endSession();
  const store = await loadStore();
  // `session_mark` is gone and the new page remembers no id, so decrypting without the session id
  // fails and yields undefined.
  expect(await store.get('tokens')).toBeUndefined();
  await store.set('other', 'second', true);
  // Saving `other` has started a session with a new id, which doesn't fit the text bound to the
  // earlier one.
  expect([await store.get('tokens'), await store.get('other')]).toEqual([undefined, 'second']);
});

test('if the browser restores its session, texts stored for it expire some minutes after the app was last open', async () => {
  // `setTimeout` stays real, as the simulated database needs it to answer.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  openBrowser();
  await (await loadStore()).set('tokens', 'first', true);
  // The page stays open for an hour, and renews the session.
  vi.advanceTimersByTime(60 * minute);
  expect(await (await loadStore()).get('tokens')).toBe('first');
  // Closes these pages. Also resets the time.
  const endTime = Date.now();
  vi.clearAllTimers();
  // Eleven minutes exceed the 600 seconds of `session_pulse`, last renewed at `endTime`.
  // `session_mark` is still there, as in a restored session.
  vi.setSystemTime(endTime + 11 * minute);
  expect(await (await loadStore()).get('tokens')).toBeUndefined();
});

test('reports a slow database as an error if it has responded before', async () => {
  openBrowser();
  // This answer makes the store treat a later timeout as slowness and throw, instead of switching
  // to memory for good.
  await secureStore.set('tokens', 'mine');
  isUnresponsive = true;
  vi.useFakeTimers();
  // Handles the rejection from the start, as it occurs while the timers advance.
  const pendingText = secureStore.get('tokens').catch(String);
  // The store's time limit for the database.
  await vi.advanceTimersByTimeAsync(15_000);
  vi.useRealTimers();
  expect(await pendingText).toContain('too long');
  isUnresponsive = false;
  expect(await secureStore.get('tokens')).toBe('mine');
});

test('stores texts in memory if the database never responds', async () => {
  openBrowser();
  // The request never emits an event, so opening neither succeeds nor fails.
  vi.stubGlobal('indexedDB', { open: () => new EventTarget() });
  // A store that has not received a response yet.
  const store = await loadStore();
  vi.useFakeTimers();
  const pendingSave = store.set('tokens', 'mine');
  // The store's time limit for the database.
  await vi.advanceTimersByTimeAsync(15_000);
  vi.useRealTimers();
  await pendingSave;
  // The timeout has switched this page to memory, so this returns without waiting for the
  // database.
  expect(await store.get('tokens')).toBe('mine');
});
