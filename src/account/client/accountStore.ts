import { currentValueOf } from '@/network/store/currentValueOf';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';

const key = LocalStorageKey.KEY_ACCOUNT_INFO;

/**
 * The account as it was last known. It can be too long for the phone's secure store, and lies where other apps can't
 * read.
 */
export const accountStore = {
  get: async (): Promise<string | undefined> => currentValueOf(LocalStorage.get(key)),
  /** What counts for this session only is gone when the app is closed. */
  set: async (text: string, isForSession: boolean) =>
    isForSession ? LocalStorage.removeItem(key) : LocalStorage.set(key, text),
  remove: async () => LocalStorage.removeItem(key),
};
