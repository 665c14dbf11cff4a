import { I18nManager } from 'react-native';
import { isRTL } from './isRTL';

/** Language and region of the device, such as "de-CH". Uses number formats, which load faster than date formats. */
export const readLocale = (): string => new Intl.NumberFormat().resolvedOptions().locale;

/** Whether changing to this language requires a restart, as its text direction differs. */
export const needsRestartFor = (locale: string): boolean => isRTL(locale) !== I18nManager.isRTL;

/** Sets the text direction of a language. It changes at the next start. */
export const setNativeLocale = (locale: string) => {
  I18nManager.allowRTL(isRTL(locale));
  I18nManager.forceRTL(isRTL(locale));
};
