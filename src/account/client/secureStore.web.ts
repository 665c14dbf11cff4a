const entries = 'entries';
const keyName = 'key';

interface Sealed {
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
  isForSession?: boolean;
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

const markName = 'session_mark';
const readMark = () =>
  document.cookie
    .split('; ')
    .find((entry) => entry.startsWith(`${markName}=`))
    ?.slice(markName.length + 1);

/**
 * What counts for this session only is sealed with this mark as well. The browser forgets the mark when it is closed:
 * from then on nobody can open that again.
 */
const sessionMark = () => {
  const known = readMark();
  if (known) return known;
  const made = crypto.randomUUID();
  const guard = location.protocol === 'https:' ? '; secure' : '';
  document.cookie = `${markName}=${made}; path=/; samesite=strict${guard}`;
  return made;
};

const cipher = (iv: Uint8Array<ArrayBuffer>, mark = '') => ({
  name: 'AES-GCM',
  iv,
  additionalData: new TextEncoder().encode(mark),
});

/** A browser that keeps nothing, or that has no safe way to, remembers until the page is closed. */
const memory = new Map<string, string>();
/** Some browsers, above all in private windows, never answer: from then on they count as one that keeps nothing. */
let isSilent = false;
/** One that has answered keeps what it has: later it can only be slow, or have slept. */
let hasAnswered = false;
/** Milliseconds that an answer may take, also on a slow phone with many pages: who gives up too early finds nobody signed in. */
const waitLimit = 15_000;
const canKeep = () => !isSilent && typeof indexedDB !== 'undefined' && crypto.subtle !== undefined;

const orRemember = async <T>(work: () => Promise<T>, remember: () => T): Promise<T> => {
  if (!canKeep()) return remember();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tooLate = new Promise<undefined>((resolve) => {
    timer = setTimeout(() => resolve(undefined), waitLimit);
  });
  const done = await Promise.race([work().then((value) => ({ value })), tooLate]).finally(() =>
    clearTimeout(timer),
  );
  if (done) {
    hasAnswered = true;
    return done.value;
  }
  if (hasAnswered) throw new Error('The browser takes too long to look');
  isSilent = true;
  return remember();
};

let channel: BroadcastChannel | undefined;
const otherTabs = () => (channel ??= new BroadcastChannel('secure'));

let writing = Promise.resolve();
/** Changes are made in the order in which they were asked for, and then told to the other tabs. */
const change = (name: string, write: () => Promise<unknown>): Promise<void> => {
  const written = writing.then(async () => {
    await write();
    // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel reaches its own origin only
    otherTabs().postMessage(name);
  });
  writing = written.catch(() => {});
  return written;
};

const seal = async (text: string, isForSession: boolean): Promise<Sealed> => {
  const iv = crypto.getRandomValues(new Uint8Array(12));
  const mark = isForSession ? sessionMark() : undefined;
  const data = await crypto.subtle.encrypt(cipher(iv, mark), await loadKey(), new TextEncoder().encode(text));
  return { iv, data, isForSession };
};

const read = async (name: string): Promise<string | undefined> => {
  const sealed = await ask<Sealed | undefined>('readonly', (store) => store.get(name));
  if (!sealed) return undefined;
  const { iv, data, isForSession } = sealed;
  const opening = crypto.subtle.decrypt(
    cipher(iv, isForSession ? readMark() : undefined),
    await loadKey(),
    data,
  );
  const opened = await (isForSession ? opening.catch(() => undefined) : opening);
  return opened && new TextDecoder().decode(opened);
};

/** Texts that the browser keeps enciphered. */
export const secureStore = {
  get: (name: string): Promise<string | undefined> =>
    orRemember(
      () => read(name),
      () => memory.get(name),
    ),
  /** `isForSession`: until the browser is closed. */
  set: (name: string, text: string, isForSession = false): Promise<void> =>
    orRemember(
      () =>
        change(name, async () => {
          const sealed = await seal(text, isForSession);
          await ask('readwrite', (store) => store.put(sealed, name));
        }),
      () => void memory.set(name, text),
    ),
  remove: (name: string): Promise<void> =>
    orRemember(
      () => change(name, () => ask('readwrite', (store) => store.delete(name))),
      () => void memory.delete(name),
    ),
  /** Tells when another tab has changed a text, by its name. */
  onChangeElsewhere: (tell: (name: string) => void) => {
    if (canKeep()) otherTabs().addEventListener('message', ({ data }) => tell(String(data)));
  },
};
