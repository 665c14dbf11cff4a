import { extendSession, readSessionId, requireSessionId } from './browserSession.web';

// Stores secrets, such as the tokens of the signed-in user: encrypted in IndexedDB, or in memory if the browser doesn't support
// that (`withFallback`). All tabs share the database, so each change is reported to the others (`writeAndNotifyTabs`).

/** The object store of the database. Besides the encrypted texts, it contains the key that encrypts them. */
const objectStoreName = 'entries';
const encryptionKeyName = 'key';

interface EncryptedEntry {
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
  isForSession?: boolean;
}

const openDatabase = () =>
  new Promise<IDBDatabase>((resolve, reject) => {
    const request = indexedDB.open('secure', 1);
    request.addEventListener('upgradeneeded', () => request.result.createObjectStore(objectStoreName));
    request.addEventListener('success', () => resolve(request.result));
    request.addEventListener('error', () => reject(request.error));
  });
let database: ReturnType<typeof openDatabase> | undefined;

type Request<T> = (store: IDBObjectStore) => IDBRequest<T>;

const runTransaction = async <T>(mode: IDBTransactionMode, request: Request<T>) => {
  database ??= openDatabase();
  const transaction = (await database).transaction(objectStoreName, mode);
  const pendingRequest = request(transaction.objectStore(objectStoreName));
  return await new Promise<T>((resolve, reject) => {
    transaction.addEventListener('complete', () => resolve(pendingRequest.result));
    transaction.addEventListener('abort', () => reject(transaction.error));
  });
};

/**
 * Resolves when the transaction is complete. Browsers close databases on their own, for example of pages in the background:
 * retry with a new connection.
 */
const runWithRetry = <T>(mode: IDBTransactionMode, request: Request<T>) =>
  runTransaction(mode, request).catch(() => {
    database = undefined;
    return runTransaction(mode, request);
  });

const readKey = () =>
  runWithRetry<CryptoKey | undefined>('readonly', (store) => store.get(encryptionKeyName));

/** The key of this browser. Scripts can use but not export it. */
const loadKey = async (): Promise<CryptoKey> => {
  const storedKey = await readKey();
  if (storedKey) return storedKey;
  const newKey = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
    'decrypt',
  ]);
  // If another tab has added a key first, that one is used.
  await runWithRetry('readwrite', (store) => store.add(newKey, encryptionKeyName)).catch(() => {});
  return (await readKey()) ?? newKey;
};

/** Texts for this session only are also bound to its id, and can't be decrypted without it. */
const cipher = (iv: Uint8Array<ArrayBuffer>, sessionId = '') => ({
  name: 'AES-GCM',
  iv,
  additionalData: new TextEncoder().encode(sessionId),
});

/** Fallback for browsers without IndexedDB or encryption: stores texts until the page is closed. */
const memory = new Map<string, string>();
/** IndexedDB never responds in some browsers, mostly in private windows. The fallback is then used until the page is closed. */
let isUnresponsive = false;
/** IndexedDB has responded before. Later timeouts throw instead of using the fallback, as the database is only slow. */
let hasResponded = false;
/** Milliseconds to wait for IndexedDB. Generous, as users appear signed out after a timeout. */
const waitLimit = 15_000;
const canPersist = () => !isUnresponsive && typeof indexedDB !== 'undefined' && crypto.subtle !== undefined;

const withFallback = async <T>(operation: () => Promise<T>, fallback: () => T): Promise<T> => {
  if (!canPersist()) return fallback();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeout = new Promise<undefined>((resolve) => {
    timer = setTimeout(() => resolve(undefined), waitLimit);
  });
  const outcome = await Promise.race([operation().then((value) => ({ value })), timeout]).finally(() =>
    clearTimeout(timer),
  );
  if (outcome) {
    hasResponded = true;
    return outcome.value;
  }
  if (hasResponded) throw new Error('The browser takes too long to look');
  isUnresponsive = true;
  return fallback();
};

let channel: BroadcastChannel | undefined;
const otherTabs = () => (channel ??= new BroadcastChannel('secure'));

let pendingWrite = Promise.resolve();
/** Runs changes in the order of the calls, then notifies other tabs. */
const writeAndNotifyTabs = (name: string, write: () => Promise<unknown>): Promise<void> => {
  const currentWrite = pendingWrite.then(async () => {
    await write();
    // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel reaches its own origin only
    otherTabs().postMessage(name);
  });
  pendingWrite = currentWrite.catch(() => {});
  return currentWrite;
};

const encrypt = async (text: string, isForSession: boolean): Promise<EncryptedEntry> => {
  const iv = crypto.getRandomValues(new Uint8Array(12));
  const sessionId = isForSession ? requireSessionId() : undefined;
  const data = await crypto.subtle.encrypt(
    cipher(iv, sessionId),
    await loadKey(),
    new TextEncoder().encode(text),
  );
  return { iv, data, isForSession };
};

const read = async (name: string): Promise<string | undefined> => {
  const encryptedEntry = await runWithRetry<EncryptedEntry | undefined>('readonly', (store) =>
    store.get(name),
  );
  if (!encryptedEntry) return undefined;
  const { iv, data, isForSession } = encryptedEntry;
  if (isForSession) extendSession();
  const decryption = crypto.subtle.decrypt(
    cipher(iv, isForSession ? readSessionId() : undefined),
    await loadKey(),
    data,
  );
  // Decrypting fails for session-only texts of an earlier session.
  const decryptedData = await (isForSession ? decryption.catch(() => undefined) : decryption);
  return decryptedData && new TextDecoder().decode(decryptedData);
};

/** Encrypted storage in the browser. */
export const secureStore = {
  get: (name: string): Promise<string | undefined> =>
    withFallback(
      () => read(name),
      () => memory.get(name),
    ),
  /** `isForSession`: deleted when the browser closes. */
  set: (name: string, text: string, isForSession = false): Promise<void> =>
    withFallback(
      () =>
        writeAndNotifyTabs(name, async () => {
          const encryptedEntry = await encrypt(text, isForSession);
          await runWithRetry('readwrite', (store) => store.put(encryptedEntry, name));
        }),
      () => void memory.set(name, text),
    ),
  remove: (name: string): Promise<void> =>
    withFallback(
      () => writeAndNotifyTabs(name, () => runWithRetry('readwrite', (store) => store.delete(name))),
      () => void memory.delete(name),
    ),
  /** Calls the listener with the name of a text that another tab has changed. */
  onChangeElsewhere: (listener: (name: string) => void) => {
    if (canPersist()) otherTabs().addEventListener('message', ({ data }) => listener(String(data)));
  },
};
