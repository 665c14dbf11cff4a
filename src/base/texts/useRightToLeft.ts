import { I18nManager, Platform } from 'react-native';
import { isRTL } from '@/platform/device/isRTL';
import { useLocale } from './translate';

/** Whether the layout is right-to-left. On phones, it changes with the next start only. */
export const useRightToLeft = (): boolean => {
  const locale = useLocale();
  return Platform.OS === 'web' ? isRTL(locale) : I18nManager.isRTL;
};
