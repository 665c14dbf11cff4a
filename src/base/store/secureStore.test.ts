import { afterAll, beforeAll, expect, test, vi } from 'vitest';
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

const openBrowser = () => {
  const database = createDatabase();
  const page = { cookie: '' };
  vi.stubGlobal('indexedDB', { open: database.open });
  vi.stubGlobal('document', page);
  vi.stubGlobal('location', { protocol: 'https:' });
  return { ...database, page };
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
  const { page } = openBrowser();
  await secureStore.set('tokens', 'first', true);
  expect(await secureStore.get('tokens')).toBe('first');
  // These texts are bound to a session cookie, which browsers delete when they are closed.
  page.cookie = '';
  expect(await secureStore.get('tokens')).toBeUndefined();
  await secureStore.set('other', 'second', true);
  expect([await secureStore.get('tokens'), await secureStore.get('other')]).toEqual([undefined, 'second']);
});

test('reports a slow database as an error if it has responded before', async () => {
  openBrowser();
  await secureStore.set('tokens', 'mine');
  isUnresponsive = true;
  vi.useFakeTimers();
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
  vi.stubGlobal('indexedDB', { open: () => new EventTarget() });
  // A store that has not received a response yet.
  vi.resetModules();
  const { secureStore: store } = await import('./secureStore.web');
  vi.useFakeTimers();
  const pendingSave = store.set('tokens', 'mine');
  // The store's time limit for the database.
  await vi.advanceTimersByTimeAsync(15_000);
  vi.useRealTimers();
  await pendingSave;
  expect(await store.get('tokens')).toBe('mine');
});
