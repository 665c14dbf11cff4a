import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { type HapticFeedback, vibrate } from '@/platform/device/haptics';

export enum AppHapticType {
  changeTab = 'changeTab',
  toast = 'toast',
  slide = 'slide',
  selectPrice = 'selectPrice',
  sheetTip = 'sheetTip',
  notification = 'notification',
}

const feedbacks: Record<string, HapticFeedback> = {
  changeTab: 'soft',
  toast: 'soft',
  slide: 'soft',
  notification: 'medium',
};

/** Lets the user feel what happened, unless the settings say no. */
export const hapticTrigger = (occasion: AppHapticType, feedback?: HapticFeedback) => {
  LocalStorage.getObject<boolean>(LocalStorageKey.KEY_APP_HAPTIC_FEEDBACK_OPEN, true).subscribe((isOn) => {
    if (isOn) vibrate(feedback ?? feedbacks[occasion] ?? 'light');
  });
};
