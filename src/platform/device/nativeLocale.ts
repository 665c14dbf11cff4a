import { I18nManager } from 'react-native';
import { isRTL } from './isRTL';

/** The language and region that the phone is set to: "de-CH". Numbers know it, too, and are there long before the calendar. */
export const readLocale = (): string => new Intl.NumberFormat().resolvedOptions().locale;

/** Whether lines go on running the other way than a language is read, until the app starts anew. */
export const isTurnedByRestart = (locale: string): boolean => isRTL(locale) !== I18nManager.isRTL;

/** The phone's own controls speak the app's language. The direction of lines changes with the next start. */
export const setNativeLocale = (locale: string) => {
  I18nManager.allowRTL(isRTL(locale));
  I18nManager.forceRTL(isRTL(locale));
};
