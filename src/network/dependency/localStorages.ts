import { StorageUtils } from '@/network/store/StorageUtils';

/** The store of texts that the trade packages write to. A removed text is an empty one. */
export const instanceLocalStorageV2 = {
  getItem: (key: string): string | undefined => StorageUtils.getString(key),
  setItem: (key: string, value: string) => StorageUtils.setString(key, value),
  removeItem: (key: string) => StorageUtils.setString(key, ''),
};

/** The same, answering later. */
export const instanceLocalStorage = {
  getItem: async (key: string) => instanceLocalStorageV2.getItem(key),
  setItem: async (key: string, value: string) => instanceLocalStorageV2.setItem(key, value),
  removeItem: async (key: string) => instanceLocalStorageV2.removeItem(key),
};
