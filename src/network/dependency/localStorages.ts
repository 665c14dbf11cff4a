import { StorageUtils } from '@/network/store/StorageUtils';

/** Stored texts of the trading code. Removed texts read as empty ones. */
export const instanceLocalStorageV2 = {
  getItem: (key: string): string | undefined => StorageUtils.getString(key),
  setItem: (key: string, value: string) => StorageUtils.setString(key, value),
  removeItem: (key: string) => StorageUtils.setString(key, ''),
};

/** Asynchronous version. */
export const instanceLocalStorage = {
  getItem: async (key: string) => instanceLocalStorageV2.getItem(key),
  setItem: async (key: string, value: string) => instanceLocalStorageV2.setItem(key, value),
  removeItem: async (key: string) => instanceLocalStorageV2.removeItem(key),
};
