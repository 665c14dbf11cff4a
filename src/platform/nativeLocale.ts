import { I18nManager } from 'react-native';

/** The phone's own controls speak the app's language. The direction of lines changes with the next start. */
export const setNativeLocale = (locale: string) => {
  const isRTL = /^(ar|fa|he|ur)\b/.test(locale);
  I18nManager.allowRTL(isRTL);
  I18nManager.forceRTL(isRTL);
};
