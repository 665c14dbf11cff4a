import { I18nManager } from 'react-native';

/** The language and region that the phone is set to: "de-CH". */
export const readLocale = (): string => new Intl.DateTimeFormat().resolvedOptions().locale;

/** Whether a language is read from right to left. */
export const isRTL = (locale: string): boolean => /^(ar|fa|he|ur)\b/.test(locale);

/** The phone's own controls speak the app's language. The direction of lines changes with the next start. */
export const setNativeLocale = (locale: string) => {
  I18nManager.allowRTL(isRTL(locale));
  I18nManager.forceRTL(isRTL(locale));
};
