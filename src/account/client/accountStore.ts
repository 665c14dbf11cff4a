import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { currentValueOf } from '@/network/store/currentValueOf';

const key = LocalStorageKey.KEY_ACCOUNT_INFO;

/** The last known account data. Not in the phone's secure store, as it can exceed the size limit there. */
export const accountStore = {
  get: async (): Promise<string | undefined> => currentValueOf(LocalStorage.get(key)),
  /** Session-only data is never written, so it is gone when the app closes. */
  set: async (text: string, isForSession: boolean) =>
    isForSession ? LocalStorage.removeItem(key) : LocalStorage.set(key, text),
  remove: async () => LocalStorage.removeItem(key),
};
