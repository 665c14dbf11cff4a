import { createLiveValue } from '@/base/store/liveValue';
import { LocalStorage } from '@/base/store/LocalStorage';
import { currentValueOf } from '@/network/store/currentValueOf';

const storedKey = 'KEY_KLINE_Y_AXIS_SCALE_NEW_V2';

const badge = createLiveValue(currentValueOf(LocalStorage.get(storedKey)) !== 'false');

/** Whether to point out the new setting for scaling the price axis. */
export const useYAxisScaleBadge = badge.use;

export const markYAxisScaleBadgeAsRead = () => {
  if (!badge.get()) return;
  badge.set(false);
  LocalStorage.set(storedKey, 'false');
};
