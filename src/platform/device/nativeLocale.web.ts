import { isRTL } from './isRTL';

/** Language and region of the browser, such as "de-CH". Defaults to English outside of browsers. */
export const readLocale = (): string => globalThis.navigator?.language ?? 'en';

/** The text direction changes without a restart. */
export const needsRestartFor = (_locale: string): boolean => false;

/** Sets the page's language and text direction. */
export const setNativeLocale = (locale: string) => {
  document.documentElement.lang = locale;
  document.documentElement.dir = isRTL(locale) ? 'rtl' : 'ltr';
};
