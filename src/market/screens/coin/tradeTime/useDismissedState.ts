import { toNumberOrZero } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { StorageUtils } from '@/network/store/StorageUtils';
import { useStoredText } from '@/network/store/useStoredText';

/** Whether a notice is visible. Dismissing it hides all notices with the same key for `duration` milliseconds. */
export const useDismissedState = (key: string, duration = day) => {
  const dismissedAt = toNumberOrZero(useStoredText(key));
  return {
    visible: now() >= dismissedAt + duration,
    dismiss: () => StorageUtils.setString(key, String(now())),
  };
};
