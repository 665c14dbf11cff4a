import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { secureStore } from '@/network/store/secureStore';

const key = LocalStorageKey.KEY_ACCOUNT_INFO;

/** The last known account data, encrypted. */
export const accountStore = {
  get: () => secureStore.get(key),
  set: (text: string, isForSession: boolean) => secureStore.set(key, text, isForSession),
  remove: () => secureStore.remove(key),
};
