import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { readNow } from '@/network/store/readNow';

const key = LocalStorageKey.KEY_ACCOUNT_INFO;

/**
 * The account as it was last known. It can be too long for the phone's secure store, and lies where other apps can't
 * read.
 */
export const accountStore = {
  get: async (): Promise<string | undefined> => readNow(LocalStorage.get(key)),
  set: async (text: string, _isForSession: boolean) => LocalStorage.set(key, text),
  remove: async () => LocalStorage.removeItem(key),
};
