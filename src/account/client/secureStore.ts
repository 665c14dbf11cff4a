import { AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY, getItemAsync, setItemAsync } from 'expo-secure-store';

/** Texts that the phone keeps enciphered, and that never leave it with a backup. */
export const secureStore = {
  get: async (key: string): Promise<string | undefined> => (await getItemAsync(key)) ?? undefined,
  set: (key: string, text: string): Promise<void> =>
    setItemAsync(key, text, { keychainAccessible: AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY }),
};
