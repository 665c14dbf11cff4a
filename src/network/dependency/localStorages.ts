import { StorageUtils } from '@/network/store/StorageUtils';

/** Synchronous storage for texts, such as the last prices. Removed texts read as empty ones. */
export const instanceLocalStorageV2 = {
  getItem: (key: string): string | undefined => StorageUtils.getString(key),
  setItem: (key: string, value: string) => StorageUtils.setString(key, value),
  removeItem: (key: string) => StorageUtils.setString(key, ''),
};

/** The same storage with an asynchronous interface. */
export const instanceLocalStorage = {
  getItem: async (key: string) => instanceLocalStorageV2.getItem(key),
  setItem: async (key: string, value: string) => instanceLocalStorageV2.setItem(key, value),
  removeItem: async (key: string) => instanceLocalStorageV2.removeItem(key),
};
