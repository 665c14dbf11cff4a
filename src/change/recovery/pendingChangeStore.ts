import { EMPTY, type Observable } from 'rxjs';
import { Log } from '@/network/log/Log';
import { keyValueStore } from '@/platform/store/keyValueStore';

/** What could not be written because the phone is full. It is kept until the app ends, and the change goes on. */
const unwritten = new Map<string, string | undefined>();

/**
 * Texts about changes whose answers can get lost. They belong to the user: the app finds them when it is started again, and
 * browsers in all their tabs.
 */
export const pendingChangeStore = {
  /** Tells when another tab has written one. */
  changedElsewhere$: EMPTY as Observable<unknown>,
  /** Learns what other tabs have written. */
  read: async (): Promise<void> => {},
  get: (name: string): string | undefined =>
    unwritten.has(name) ? unwritten.get(name) : keyValueStore.get(name),
  /** Ends when it is written. Nothing is kept any more without a text. */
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
  /** Ends with the sign-out. On a phone they wait for their user, whose name they bear. */
  forget: (): void => {},
  keepFor: (_owner: string): void => {},
  returnTo: (_user: string): void => {},
};
