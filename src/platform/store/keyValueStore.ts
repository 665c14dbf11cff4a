import { AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY, getItem, setItem } from 'expo-secure-store';
import { Platform } from 'react-native';
import { createMMKV } from 'react-native-mmkv';
import { random32String } from '@/platform/proof/random';

const store = createMMKV();

/** Key of an id in both the store and the keychain, which isn't restored to other devices. */
const deviceMarkKey = 'phone_mark';

/**
 * Clears the store on an iPhone that was restored from another one's backup. It would otherwise use that device's id and
 * biometric key. Android doesn't include the store in backups.
 */
const clearIfRestoredElsewhere = () => {
  const storedId = store.getString(deviceMarkKey);
  if (storedId && storedId === getItem(deviceMarkKey)) return;
  const newId = random32String();
  setItem(deviceMarkKey, newId, { keychainAccessible: AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY });
  if (storedId) store.clearAll();
  store.set(deviceMarkKey, newId);
};
try {
  if (Platform.OS === 'ios') clearIfRestoredElsewhere();
} catch {
  // The keychain is locked until the first unlock after a restart. Checked again at the next start.
}

/** Synchronous persistent key-value store. */
export const keyValueStore = {
  get: (key: string): string | undefined => store.getString(key),
  set: (key: string, text: string) => store.set(key, text),
  remove: (key: string) => {
    store.remove(key);
  },
  keys: (): string[] => store.getAllKeys(),
  /** Calls the listener with the key that another browser tab has changed. Phones have no tabs. */
  onChangeElsewhere: (_listener: (key: string) => void) => {},
};
