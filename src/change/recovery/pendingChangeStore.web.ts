import { filter, Observable, share } from 'rxjs';
import { secureStore } from '@/account/client/secureStore';
import { Log } from '@/network/log/Log';
import { parseStored } from '@/network/store/json';
import { isRecord } from '@/network/values';
import { withTabLock } from '@/platform/connection/tabs';

/** All texts stand in one entry, so that the sign-out can remove them together. */
const entry = 'changes';

type Texts = Record<string, unknown>;
let texts: Texts = {};
/** What is still to be written, or could not be. */
const unwritten = new Map<string, string | undefined>();
let writing = Promise.resolve();
/** What the last user had begun. Until they sign in again, it stays in memory: nobody else may find it in the browser. */
let left: { owner: string; texts: Texts } | undefined;

const readStored = async (): Promise<Texts> => {
  const stored = parseStored<unknown>(await secureStore.get(entry));
  return isRecord(stored) ? stored : {};
};
const tellFailure = (error: unknown) => Log.e('change', 'What was begun can not be kept', error);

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
 * Texts about changes whose answers can get lost. They belong to the user: the app finds them when it is started again, and
 * browsers in all their tabs.
 */
export const pendingChangeStore = {
  /** Tells when another tab has written one. */
  changedElsewhere$: new Observable<string>((tabs) =>
    secureStore.onChangeElsewhere((name) => tabs.next(name)),
  ).pipe(
    filter((name) => name === entry),
    // The store is listened to once, for good.
    share({ resetOnRefCountZero: false }),
  ),
  /** Learns what other tabs have written. */
  read: async (): Promise<void> => {
    await writing;
    texts = await readStored().catch((error: unknown) => {
      tellFailure(error);
      return texts;
    });
  },
  get: (name: string): string | undefined => {
    const text = unwritten.has(name) ? unwritten.get(name) : texts[name];
    return typeof text === 'string' ? text : undefined;
  },
  /** Ends when it is written. Nothing is kept any more without a text. */
  set: (name: string, text: string | undefined): Promise<void> => {
    if (text === undefined && pendingChangeStore.get(name) === undefined) return writing;
    unwritten.set(name, text);
    writing = writing.then(() => write(name)).catch(tellFailure);
    return writing;
  },
  /** Ends with the sign-out. */
  forget: (): void => {
    texts = {};
    unwritten.clear();
    writing = writing.then(() => secureStore.remove(entry)).catch(tellFailure);
  },
  /** Called right before a user is signed out, whether they want it or the sign-in has run out. */
  keepFor: (owner: string): void => {
    const waiting = Object.fromEntries(unwritten);
    const ofOwner = { owner, texts: { ...texts, ...waiting } };
    left = ofOwner;
    // Other tabs may have written more, or found out what became of something.
    writing = writing
      .then(readStored)
      .then((stored) => {
        ofOwner.texts = { ...stored, ...waiting };
      })
      .catch(tellFailure);
  },
  /** Whoever signs in finds what they had begun. What somebody else had begun is gone for good. */
  returnTo: (user: string): void => {
    const ofUser = left?.owner === user ? left : undefined;
    left = undefined;
    if (!ofUser) return;
    writing = writing
      .then(() =>
        withTabLock(entry, async () => {
          texts = { ...ofUser.texts, ...(await readStored()) };
          await secureStore.set(entry, JSON.stringify(texts));
        }),
      )
      .catch(tellFailure);
  },
};
