import { filter, Observable, share } from 'rxjs';
import { secureStore } from '@/base/store/secureStore';
import { Log } from '@/network/log/Log';
import { parseStored } from '@/network/store/json';
import { isRecord } from '@/network/values';
import { withTabLock } from '@/platform/connection/tabs';

/** All values share one entry, so that sign-out can remove them together. */
const entry = 'changes';

type Texts = Record<string, unknown>;
let texts: Texts = {};
/** Values that are waiting to be written, or could not be. */
const unwritten = new Map<string, string | undefined>();
let writing = Promise.resolve();
/** Values of a user who has signed out. They are only in memory, so that the next user can't find them in the browser. */
let signedOut: { owner: string; texts: Texts } | undefined;

/** Returns `undefined` if there is no entry: nothing was stored yet, or another tab has signed the user out. */
const readStored = async (): Promise<Texts | undefined> => {
  const stored = parseStored<unknown>(await secureStore.get(entry));
  return isRecord(stored) ? stored : undefined;
};
const logError = (error: unknown) => Log.e('change', 'What was begun can not be kept', error);

const write = async (name: string) => {
  const text = unwritten.get(name);
  await withTabLock(entry, async () => {
    const next = { ...(await readStored()), [name]: text };
    await secureStore.set(entry, JSON.stringify(next));
    texts = next;
  });
  if (unwritten.get(name) === text) unwritten.delete(name);
};

/**
 * Key-value store for changes whose responses can get lost. It belongs to the signed-in user, survives restarts, and is shared by
 * all browser tabs.
 */
export const pendingChangeStore = {
  /** Emits when another tab has changed a value. */
  changedElsewhere$: new Observable<string>((subscriber) =>
    secureStore.onChangeElsewhere((name) => subscriber.next(name)),
  ).pipe(
    filter((name) => name === entry),
    // Subscribe to the store only once.
    share({ resetOnRefCountZero: false }),
  ),
  /** Loads the stored values, with the changes of other tabs. `get` only returns what is loaded. */
  read: async (): Promise<void> => {
    await writing;
    const stored = await readStored().catch(logError);
    // The entry is missing if another tab has signed the user out. The values stay in memory, for `keepFor`.
    if (stored) texts = stored;
  },
  get: (name: string): string | undefined => {
    const text = unwritten.has(name) ? unwritten.get(name) : texts[name];
    return typeof text === 'string' ? text : undefined;
  },
  /** Resolves once the value is stored, or only kept in memory after an error. `undefined` removes it. */
  set: (name: string, text: string | undefined): Promise<void> => {
    if (text === undefined && pendingChangeStore.get(name) === undefined) return writing;
    unwritten.set(name, text);
    writing = writing.then(() => write(name)).catch(logError);
    return writing;
  },
  /** Called at sign-out, after `keepFor`. Removes the values from the browser. */
  forget: (): void => {
    texts = {};
    unwritten.clear();
    writing = writing.then(() => secureStore.remove(entry)).catch(logError);
  },
  /**
   * Called when a user is signed out: manually, in another tab, or because the session has expired. Keeps the values in memory for
   * `returnTo`.
   */
  keepFor: (owner: string): void => {
    const waiting = Object.fromEntries(unwritten);
    const saved = { owner, texts: { ...texts, ...waiting } };
    signedOut = saved;
    // Other tabs may have added or resolved requests.
    writing = writing
      .then(readStored)
      .then((stored) => {
        if (stored) saved.texts = { ...stored, ...waiting };
      })
      .catch(logError);
  },
  /** Called after sign-in. Restores the values if it is the same user, else discards them. */
  returnTo: (user: string): void => {
    const restored = signedOut?.owner === user ? signedOut : undefined;
    signedOut = undefined;
    texts = {};
    if (!restored) return;
    writing = writing
      .then(() =>
        withTabLock(entry, async () => {
          texts = { ...restored.texts, ...(await readStored()) };
          await secureStore.set(entry, JSON.stringify(texts));
        }),
      )
      .catch(logError);
  },
};
