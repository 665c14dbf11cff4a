import { I18nManager, Platform } from 'react-native';
import { isRTL } from '@/platform/device/isRTL';
import { useLocale } from './translate';

/** Lines run from right to left. On phones that changes with the next start, in a browser with the language. */
export const useRightToLeft = (): boolean => {
  const locale = useLocale();
  return Platform.OS === 'web' ? isRTL(locale) : I18nManager.isRTL;
};
