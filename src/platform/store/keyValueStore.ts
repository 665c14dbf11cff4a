import { AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY, getItem, setItem } from 'expo-secure-store';
import { Platform } from 'react-native';
import { createMMKV } from 'react-native-mmkv';
import { random32String } from '@/platform/proof/random';

const store = createMMKV();

/** Stands in the store and in the phone's keychain: no backup takes the latter to another phone. */
const phoneKey = 'phone_mark';

/**
 * An iPhone that was set up from the backup of another begins anew, as Android phones do: it would take itself for that
 * one, and ask for a face or a finger to open a key that it never had.
 */
const stayOnOnePhone = () => {
  const mark = store.getString(phoneKey);
  if (mark && mark === getItem(phoneKey)) return;
  const ownMark = random32String();
  setItem(phoneKey, ownMark, { keychainAccessible: AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY });
  if (mark) store.clearAll();
  store.set(phoneKey, ownMark);
};
try {
  if (Platform.OS === 'ios') stayOnOnePhone();
} catch {
  // The keychain is closed until the phone was unlocked once: the next start asks again.
}

/** Texts by key that outlive the app. Reads and writes are done at once. */
export const keyValueStore = {
  get: (key: string): string | undefined => store.getString(key),
  set: (key: string, text: string) => store.set(key, text),
  remove: (key: string) => {
    store.remove(key);
  },
  keys: (): string[] => store.getAllKeys(),
};
