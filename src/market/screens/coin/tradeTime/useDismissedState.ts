import { now } from '@/network/clock/now';
import { StorageUtils } from '@/network/store/StorageUtils';
import { useStoredText } from '@/network/store/useStoredText';

const day = 86_400_000;

/** Whether a notice is to be seen: once closed, on whichever page, it stays away for a day. */
export const useDismissedState = (key: string, duration = day) => {
  const dismissedAt = Number(useStoredText(key)) || 0;
  return {
    visible: now() >= dismissedAt + duration,
    dismiss: () => StorageUtils.setString(key, String(now())),
  };
};
