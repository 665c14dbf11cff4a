import { createLiveValue } from '@/base/store/liveValue';
import { LocalStorage } from '@/network/store/LocalStorage';
import { readNow } from '@/network/store/readNow';

const storedKey = 'KEY_KLINE_Y_AXIS_SCALE_NEW_V2';

const badge = createLiveValue(readNow(LocalStorage.get(storedKey)) !== 'false');

/** Whether the user has yet to find out that the price axis can be scaled. */
export const useYAxisScaleBadge = badge.use;

export const markYAxisScaleBadgeAsRead = () => {
  if (!badge.get()) return;
  badge.set(false);
  LocalStorage.set(storedKey, 'false');
};
