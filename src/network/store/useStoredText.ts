import { useSyncExternalStore } from 'react';
import { StorageUtils } from './StorageUtils';

const follow = (listener: () => void) => {
  const following = StorageUtils.addEventListener(listener);
  return () => following.remove();
};

/** Returns the text stored by `StorageUtils`, and follows its changes. */
export const useStoredText = (key: string): string | undefined =>
  useSyncExternalStore(follow, () => StorageUtils.getString(key));
