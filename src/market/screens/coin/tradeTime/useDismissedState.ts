import { useSyncExternalStore } from 'react';
import { now } from '@/network/clock/now';
import { StorageUtils } from '@/network/store/StorageUtils';

const day = 86_400_000;

const follow = (listener: () => void) => {
  const following = StorageUtils.addEventListener(listener);
  return () => following.remove();
};

/** Whether a notice is to be seen: once closed, on whichever page, it stays away for a day. */
export const useDismissedState = (key: string, duration = day) => {
  const dismissedAt = useSyncExternalStore(follow, () => Number(StorageUtils.getString(key)) || 0);
  return {
    visible: now() >= dismissedAt + duration,
    dismiss: () => StorageUtils.setString(key, String(now())),
  };
};
