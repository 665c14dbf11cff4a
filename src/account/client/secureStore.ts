import {
  AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY,
  deleteItemAsync,
  getItemAsync,
  setItemAsync,
} from 'expo-secure-store';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { leftSecretsKey } from '@/platform/build/constants';
import { keyValueStore } from '@/platform/store/keyValueStore';

/** Whoever installs the app anew, or gets the phone, is not signed in as the user before. */
const deleteLeftSecrets = async () => {
  if (!keyValueStore.get(leftSecretsKey)) return;
  const { KEY_ACCOUNT_TOKEN, KEY_RSA_KEYS_PAIR } = LocalStorageKey;
  await Promise.all([KEY_ACCOUNT_TOKEN, KEY_RSA_KEYS_PAIR].map((key) => deleteItemAsync(key)));
  keyValueStore.remove(leftSecretsKey);
};
const ready = deleteLeftSecrets();

/** Texts that the phone keeps enciphered, and that never leave it with a backup. */
export const secureStore = {
  get: async (key: string): Promise<string | undefined> => {
    await ready;
    return (await getItemAsync(key)) ?? undefined;
  },
  /** What counts for this session only is gone when the app is closed: nothing of it is written. */
  set: async (key: string, text: string, isForSession = false): Promise<void> => {
    await ready;
    if (isForSession) await deleteItemAsync(key);
    else await setItemAsync(key, text, { keychainAccessible: AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY });
  },
  remove: (key: string): Promise<void> => deleteItemAsync(key),
  /** Tells when another tab of the browser has changed a text, by its name. A phone has no tabs. */
  onChangeElsewhere: (_tell: (name: string) => void) => {},
};
