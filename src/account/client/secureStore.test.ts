import { afterEach, expect, test, vi } from 'vitest';
import { secureStore } from './secureStore.web';

/** A browser's database, as far as the store uses it. Its connections can be cut. */
const createDatabase = () => {
  const kept = new Map<string, unknown>();
  const objectStore = () => ({
    get: (name: string) => ({ result: kept.get(name) }),
    put: (value: unknown, name: string) => kept.set(name, value),
    add: (value: unknown, name: string) => kept.set(name, value),
  });
  let connections = 0;
  const connect = () => {
    connections += 1;
    const own = connections;
    return {
      transaction: () => {
        if (own !== connections) throw new DOMException('The connection is closing', 'InvalidStateError');
        const transaction = Object.assign(new EventTarget(), { objectStore });
        setTimeout(() => transaction.dispatchEvent(new Event('complete')));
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

afterEach(() => vi.unstubAllGlobals());

test('what is kept is enciphered, and a connection that the browser has closed is made anew', async () => {
  const { kept, open, cut } = createDatabase();
  vi.stubGlobal('indexedDB', { open });
  await secureStore.set('tokens', 'first');
  cut();
  await secureStore.set('tokens', 'second');
  cut();
  expect(await secureStore.get('tokens')).toBe('second');
  expect(kept.get('tokens')).toEqual({ iv: expect.any(Uint8Array), data: expect.any(ArrayBuffer) });
});
