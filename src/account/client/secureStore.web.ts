const entries = 'entries';
const keyName = 'key';

interface Sealed {
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

const openDatabase = () =>
  new Promise<IDBDatabase>((resolve, reject) => {
    const request = indexedDB.open('secure', 1);
    request.addEventListener('upgradeneeded', () => request.result.createObjectStore(entries));
    request.addEventListener('success', () => resolve(request.result));
    request.addEventListener('error', () => reject(request.error));
  });
let database: ReturnType<typeof openDatabase> | undefined;

type Request<T> = (store: IDBObjectStore) => IDBRequest<T>;

const askOnce = async <T>(mode: IDBTransactionMode, request: Request<T>) => {
  database ??= openDatabase();
  const transaction = (await database).transaction(entries, mode);
  const asked = request(transaction.objectStore(entries));
  return await new Promise<T>((resolve, reject) => {
    transaction.addEventListener('complete', () => resolve(asked.result));
    transaction.addEventListener('abort', () => reject(transaction.error));
  });
};

/**
 * One request to the database, which has taken it for good when this ends. Browsers close a database on their own, such
 * as that of a page that has slept for long: then it is opened anew.
 */
const ask = <T>(mode: IDBTransactionMode, request: Request<T>) =>
  askOnce(mode, request).catch(() => {
    database = undefined;
    return askOnce(mode, request);
  });

const readKey = () => ask<CryptoKey | undefined>('readonly', (store) => store.get(keyName));

/** The browser's own key: scripts can use it, and never read it. */
const loadKey = async (): Promise<CryptoKey> => {
  const known = await readKey();
  if (known) return known;
  const made = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
    'decrypt',
  ]);
  // Another tab may have been quicker: then its key holds.
  await ask('readwrite', (store) => store.add(made, keyName)).catch(() => {});
  return (await readKey()) ?? made;
};

/** A browser that keeps nothing, or that has no safe way to, remembers until the page is closed. */
const memory = new Map<string, string>();
const canKeep = () => typeof indexedDB !== 'undefined' && crypto.subtle !== undefined;

/** Texts that the browser keeps enciphered. */
export const secureStore = {
  get: async (name: string): Promise<string | undefined> => {
    if (!canKeep()) return memory.get(name);
    const sealed = await ask<Sealed | undefined>('readonly', (store) => store.get(name));
    if (!sealed) return undefined;
    const opened = await crypto.subtle.decrypt(
      { name: 'AES-GCM', iv: sealed.iv },
      await loadKey(),
      sealed.data,
    );
    return new TextDecoder().decode(opened);
  },
  set: async (name: string, text: string): Promise<void> => {
    if (!canKeep()) {
      memory.set(name, text);
      return;
    }
    const iv = crypto.getRandomValues(new Uint8Array(12));
    const data = await crypto.subtle.encrypt(
      { name: 'AES-GCM', iv },
      await loadKey(),
      new TextEncoder().encode(text),
    );
    await ask('readwrite', (store) => store.put({ iv, data } satisfies Sealed, name));
  },
};
