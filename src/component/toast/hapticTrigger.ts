/*
 * Vibrates on certain occasions in the app if the stored setting allows it. A feedback passed by
 * the caller comes before the default for the occasion.
 */
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { type HapticFeedback, vibrate } from '@/platform/device/haptics';

export enum AppHapticType {
  changeTab = 'changeTab',
  toast = 'toast',
  slide = 'slide',
  selectPrice = 'selectPrice',
  sheetTip = 'sheetTip',
  notification = 'notification',
}

/**
 * `selectPrice` and `sheetTip` have no entry, so `hapticTrigger` falls back to `light` for them.
 */
const defaultFeedbacks: Record<string, HapticFeedback> = {
  changeTab: 'soft',
  toast: 'soft',
  slide: 'soft',
  notification: 'medium',
};

/** Triggers haptic feedback, unless it is turned off in the settings. */
export const hapticTrigger = (occasion: AppHapticType, feedback?: HapticFeedback) => {
  LocalStorage.getObject<boolean>(LocalStorageKey.KEY_APP_HAPTIC_FEEDBACK_OPEN, true).subscribe((isOn) => {
    if (isOn) vibrate(feedback ?? defaultFeedbacks[occasion] ?? 'light');
  });
};
