import { filter, firstValueFrom, Observable, share } from 'rxjs';
import { day, week } from '@/network/clock/spans';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { Log } from '@/network/log/Log';
import { getSessionNumber } from '@/network/user/userChange';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { createUserCipher, type UserCipher } from './userCipher';

/**
 * Milliseconds for which the app remembers a request without a response. Until then, the same input counts as a retry, so it isn't
 * sent twice. Afterwards, it is a new request.
 */
export const maxPendingTime = week;

const prefix = 'change/';
const isOwnKey = (key: string) => key.startsWith(prefix);

/**
 * Changes that storage has rejected, as it is full: new values by key, or `undefined` for removed ones. They replace the stored
 * values until the app is closed.
 */
const unwritten = new Map<string, string | undefined>();

/**
 * Stored values start with the unencrypted day on which they were written. `removeOldValues` needs it, as it can't decrypt the
 * values of other users.
 */
const today = () => Math.floor(Date.now() / day);
const toStored = (encrypted: string) => `${today()} ${encrypted}`;
/** Older versions of the app stored JSON without a day. */
const dayPrefix = /^(\d+) /;
const fromStored = (stored: string) => stored.replace(dayPrefix, '');

/** Removes the values of all users after `maxPendingTime`. Values without a day get today's. */
const removeOldValues = () => {
  const firstDay = today() - maxPendingTime / day;
  for (const key of keyValueStore.keys().filter(isOwnKey)) {
    const stored = keyValueStore.get(key) ?? '';
    const [, writtenOn] = dayPrefix.exec(stored) ?? [];
    if (writtenOn === undefined) keyValueStore.set(key, toStored(stored));
    else if (Number(writtenOn) < firstDay) keyValueStore.remove(key);
  }
};

interface UserSession {
  /** From `getSessionNumber`. */
  number: number;
  /** Undefined until `ready` resolves. */
  cipher?: UserCipher;
  ready: Promise<UserCipher>;
}

const logError = (error: unknown) => Log.e('change', 'Pending changes could not be stored', error);

let lastSession: UserSession | undefined;
const openSession = (number: number): UserSession => {
  const session: UserSession = {
    number,
    ready: firstValueFrom(getTradeDependencyInstance().getUserSecret()).then(createUserCipher),
  };
  session.ready
    .then((cipher) => {
      session.cipher = cipher;
      removeOldValues();
    })
    .catch((error: unknown) => {
      // If creating the cipher has failed, the next access tries again. If only `removeOldValues` has failed, the session stays.
      if (lastSession === session && !session.cipher) lastSession = undefined;
      logError(error);
    });
  return session;
};
const currentSession = (): UserSession => {
  const number = getSessionNumber();
  if (lastSession?.number !== number) lastSession = openSession(number);
  return lastSession;
};

/**
 * Key-value store for changes whose responses can get lost. It survives restarts and sign-outs. In browsers, all tabs share it,
 * and only the user who has stored a value can read it.
 */
export const pendingChangeStore = {
  /** Emits when another browser tab has changed a value. Never on phones. */
  changedElsewhere$: new Observable<string>((subscriber) =>
    keyValueStore.onChangeElsewhere((key) => subscriber.next(key)),
  ).pipe(
    filter(isOwnKey),
    // Subscribe to the store only once.
    share({ resetOnRefCountZero: false }),
  ),
  /** Await this before `get`, which finds nothing until the values of the signed-in user can be decrypted. */
  open: async (): Promise<void> => {
    await currentSession().ready;
  },
  get: (name: string): string | undefined => {
    const { cipher } = currentSession();
    if (!cipher) return undefined;
    const key = prefix + cipher.keyOf(name);
    const stored = unwritten.has(key) ? unwritten.get(key) : keyValueStore.get(key);
    return stored === undefined ? undefined : cipher.decrypt(fromStored(stored));
  },
  /** Resolves once the value is stored, or only kept in memory if storage is full. `undefined` removes it. */
  set: async (name: string, text: string | undefined): Promise<void> => {
    const session = currentSession();
    // Awaits only a missing cipher: otherwise the value is stored synchronously, so that `get` returns it at once.
    const cipher = session.cipher ?? (await session.ready);
    const key = prefix + cipher.keyOf(name);
    const stored = text === undefined ? undefined : toStored(cipher.encrypt(text));
    try {
      if (stored === undefined) keyValueStore.remove(key);
      else keyValueStore.set(key, stored);
      unwritten.delete(key);
    } catch (error) {
      unwritten.set(key, stored);
      logError(error);
    }
  },
};
