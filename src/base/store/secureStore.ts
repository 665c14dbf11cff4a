import {
  AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY,
  deleteItemAsync,
  getItemAsync,
  setItemAsync,
} from 'expo-secure-store';
import { obsoleteSecretsKey } from '@/platform/build/constants';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { LocalStorageKey } from './LocalStorageKey';

/** The iOS keychain survives a reinstallation. `constants.ts` marks the first start of a new installation, which clears it. */
const deleteObsoleteSecrets = async () => {
  if (!keyValueStore.get(obsoleteSecretsKey)) return;
  const { KEY_ACCOUNT_TOKEN, KEY_RSA_KEYS_PAIR } = LocalStorageKey;
  await Promise.all([KEY_ACCOUNT_TOKEN, KEY_RSA_KEYS_PAIR].map((key) => deleteItemAsync(key)));
  keyValueStore.remove(obsoleteSecretsKey);
};
const ready = deleteObsoleteSecrets();

/** Encrypted storage on this device, excluded from backups. */
export const secureStore = {
  get: async (key: string): Promise<string | undefined> => {
    await ready;
    return (await getItemAsync(key)) ?? undefined;
  },
  /** With `isForSession`, the sign-in ends with the app: the text isn't stored, and an earlier one is deleted. */
  set: async (key: string, text: string, isForSession = false): Promise<void> => {
    await ready;
    if (isForSession) await deleteItemAsync(key);
    else await setItemAsync(key, text, { keychainAccessible: AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY });
  },
  remove: (key: string): Promise<void> => deleteItemAsync(key),
  /** Calls the listener with the key that another browser tab has changed. Devices have no tabs. */
  onChangeElsewhere: (_listener: (name: string) => void) => {},
};
