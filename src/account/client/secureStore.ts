import {
  AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY,
  deleteItemAsync,
  getItemAsync,
  setItemAsync,
} from 'expo-secure-store';

/** Texts that the phone keeps enciphered, and that never leave it with a backup. */
export const secureStore = {
  get: async (key: string): Promise<string | undefined> => (await getItemAsync(key)) ?? undefined,
  /** What counts for this session only is gone when the app is closed: nothing of it is written. */
  set: (key: string, text: string, isForSession = false): Promise<void> =>
    isForSession
      ? deleteItemAsync(key)
      : setItemAsync(key, text, { keychainAccessible: AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY }),
  remove: (key: string): Promise<void> => deleteItemAsync(key),
  /** Tells when another tab of the browser has changed something. A phone has no tabs. */
  onChangeElsewhere: (_tell: () => void) => {},
};
