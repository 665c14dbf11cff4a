import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { secureStore } from './secureStore';

const key = LocalStorageKey.KEY_ACCOUNT_INFO;

/** The account as it was last known. Who opens the browser's storage can't read it. */
export const accountStore = {
  get: () => secureStore.get(key),
  set: (text: string, isForSession: boolean) => secureStore.set(key, text, isForSession),
  remove: () => secureStore.remove(key),
};
