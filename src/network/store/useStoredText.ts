import { useSyncExternalStore } from 'react';
import type { StoredKey } from './LocalStorageKey';
import { StorageUtils } from './StorageUtils';

const follow = (listener: () => void) => {
  const following = StorageUtils.addEventListener(listener);
  return () => following.remove();
};

/** What `StorageUtils` holds under a key, the same for all views at all times. */
export const useStoredText = (key: StoredKey): string | undefined =>
  useSyncExternalStore(follow, () => StorageUtils.getString(key));
