import { useEffect } from 'react';
import { createLiveValue } from '@/base/store/liveValue';
import { LocalStorage } from '@/network/store/LocalStorage';

const storedKey = 'KEY_KLINE_Y_AXIS_SCALE_NEW_V2';

const badge = createLiveValue(true);
let isRead = false;

const readOnce = () => {
  if (isRead) return;
  isRead = true;
  LocalStorage.get(storedKey, 'true').subscribe({
    next: (stored) => {
      if (stored === 'false') badge.set(false);
    },
    error: () => {},
  });
};

const useBadge = badge.use;

/** Whether the user has yet to find out that the price axis can be scaled. */
export const useYAxisScaleBadge = (): boolean => {
  useEffect(readOnce, []);
  return useBadge();
};

export const markYAxisScaleBadgeAsRead = () => {
  if (!badge.get()) return;
  badge.set(false);
  LocalStorage.set(storedKey, 'false');
};
