/*
 * Checks the browser's store of enciphered texts against a simulated database, cookie and page
 * address. Each test calls `openBrowser`, but the store module keeps its connection, so the first
 * three tests go on using the database of the first. They also share `isAsleep`, which must be
 * false again before later requests can end. The last test loads the module afresh, because it
 * needs a browser that has never answered.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { secureStore } from './secureStore.web';

/** It doesn't answer for now. */
let isAsleep = false;
/** A browser's database, as far as the store uses it. Its connections can be cut. */
const createDatabase = () => {
  const kept = new Map<string, unknown>();
  const objectStore = () => ({
    get: (name: string) => ({ result: kept.get(name) }),
    put: (value: unknown, name: string) => kept.set(name, value),
    delete: (name: string) => kept.delete(name),
    add: (value: unknown, name: string) => kept.set(name, value),
  });
  // Number of the latest connection; only that one still works. Opening gives 1, `cut` makes it 2,
  // so the first connection's next transaction throws, and opening anew gives 3.
  let connections = 0;
  const connect = () => {
    connections += 1;
    const own = connections;
    return {
      transaction: () => {
        if (own !== connections) throw new DOMException('The connection is closing', 'InvalidStateError');
        const transaction = Object.assign(new EventTarget(), { objectStore });
        // The store reads a result only on `complete`. While asleep that event never comes, so the
        // request stays pending without failing.
        if (!isAsleep) setTimeout(() => transaction.dispatchEvent(new Event('complete')));
        return transaction;
      },
    };
  };
  const open = () => {
    const request = Object.assign(new EventTarget(), { result: connect() });
    setTimeout(() => request.dispatchEvent(new Event('success')));
    return request;
  };
  const cut = () => {
    connections += 1;
  };
  return { kept, open, cut };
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
  vi.stubGlobal(
    'BroadcastChannel',
    class {
      postMessage() {}
    },
  );
});
afterAll(() => vi.unstubAllGlobals());

test('what is kept is enciphered, and a connection that the browser has closed is made anew', async () => {
  const { kept, cut } = openBrowser();
  await secureStore.set('tokens', 'first');
  cut();
  await secureStore.set('tokens', 'second');
  cut();
  expect(await secureStore.get('tokens')).toBe('second');
  expect(kept.get('tokens')).toMatchObject({ iv: expect.any(Uint8Array), data: expect.any(ArrayBuffer) });
  await secureStore.remove('tokens');
  expect(await secureStore.get('tokens')).toBeUndefined();
});

test('what counts for a session can never be opened again once the browser has been closed', async () => {
  const { page } = openBrowser();
  await secureStore.set('tokens', 'first', true);
  expect(await secureStore.get('tokens')).toBe('first');
  // An emptied cookie acts as a closed browser: the mark is gone, so decryption fails and reads as
  // nothing.
  page.cookie = '';
  expect(await secureStore.get('tokens')).toBeUndefined();
  // This makes a new mark, which opens `other` but not `tokens`, still sealed with the old one.
  await secureStore.set('other', 'second', true);
  expect([await secureStore.get('tokens'), await secureStore.get('other')]).toEqual([undefined, 'second']);
});

test('a browser that has answered before is only slow: nobody takes it for one that keeps nothing', async () => {
  openBrowser();
  await secureStore.set('tokens', 'mine');
  isAsleep = true;
  vi.useFakeTimers();
  const slow = secureStore.get('tokens').catch(String);
  await vi.advanceTimersByTimeAsync(15_000);
  vi.useRealTimers();
  expect(await slow).toContain('too long');
  isAsleep = false;
  expect(await secureStore.get('tokens')).toBe('mine');
});

test('a browser whose database never answers keeps texts until the page is closed', async () => {
  openBrowser();
  vi.stubGlobal('indexedDB', { open: () => new EventTarget() });
  // A fresh module has `hasAnswered` false, so the limit of 15 seconds switches it to memory
  // instead of throwing.
  vi.resetModules();
  const { secureStore: store } = await import('./secureStore.web');
  vi.useFakeTimers();
  const signedIn = store.set('tokens', 'mine');
  await vi.advanceTimersByTimeAsync(15_000);
  vi.useRealTimers();
  await signedIn;
  expect(await store.get('tokens')).toBe('mine');
});
