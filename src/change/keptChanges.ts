import { keyValueStore } from '@/platform/keyValueStore';

/**
 * Texts about changes whose answers can get lost. They belong to the user: the app finds them when it is started again, and
 * browsers in all their tabs.
 */
export const keptChanges = {
  /** Learns what other tabs have written. */
  read: async (): Promise<void> => {},
  get: (name: string): string | undefined => keyValueStore.get(name),
  /** Ends when it is written. Nothing is kept any more without a text. */
  set: async (name: string, text: string | undefined): Promise<void> => {
    if (text === undefined) keyValueStore.remove(name);
    else keyValueStore.set(name, text);
  },
  /** Ends with the sign-out. On a phone they wait for their user, whose name they bear. */
  forget: (): void => {},
};
