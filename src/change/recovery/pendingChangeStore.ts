import { EMPTY, type Observable } from 'rxjs';
import { Log } from '@/network/log/Log';
import { keyValueStore } from '@/platform/store/keyValueStore';

/** Values that could not be written because storage is full. They last until the app is closed. */
const unwritten = new Map<string, string | undefined>();

/**
 * Key-value store for changes whose responses can get lost. It survives restarts. This version is for phones: the empty methods
 * only do something in `pendingChangeStore.web.ts`.
 */
export const pendingChangeStore = {
  /** Emits when another browser tab has changed a value. Never on phones. */
  changedElsewhere$: EMPTY as Observable<unknown>,
  /** Loads the values of other browser tabs. Not needed on phones. */
  read: async (): Promise<void> => {},
  get: (name: string): string | undefined =>
    unwritten.has(name) ? unwritten.get(name) : keyValueStore.get(name),
  /** Resolves once the value is stored, or only kept in memory if storage is full. `undefined` removes it. */
  set: async (name: string, text: string | undefined): Promise<void> => {
    try {
      if (text === undefined) keyValueStore.remove(name);
      else keyValueStore.set(name, text);
      unwritten.delete(name);
    } catch (error) {
      unwritten.set(name, text);
      Log.e('change', 'What was begun can not be kept', error);
    }
  },
  /** Called at sign-out, after `keepFor`. Browsers remove the values. Phones keep them, as their keys contain the user id. */
  forget: (): void => {},
  /** Called when a user is signed out. Browsers keep the values in memory for `returnTo`. */
  keepFor: (_owner: string): void => {},
  /** Called after a sign-in. Browsers restore the values if it is the same user. */
  returnTo: (_user: string): void => {},
};
