import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { secureStore } from '@/base/store/secureStore';

const key = LocalStorageKey.KEY_ACCOUNT_INFO;

/** The last known account data, encrypted. */
export const accountStore = {
  get: () => secureStore.get(key),
  /** With `isForSession`, the data can't be read any more after the browser was closed. */
  set: (text: string, isForSession: boolean) => secureStore.set(key, text, isForSession),
  remove: () => secureStore.remove(key),
};
