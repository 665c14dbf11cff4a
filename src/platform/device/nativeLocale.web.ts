import { isRTL } from './isRTL';

/** The language and region that the user reads pages in: "de-CH". Nobody reads where there is no browser. */
export const readLocale = (): string => globalThis.navigator?.language ?? 'en';

/** The direction of lines changes with the language. */
export const isTurnedByRestart = (_locale: string): boolean => false;

/** The page says which language it speaks, and which way its lines run. */
export const setNativeLocale = (locale: string) => {
  document.documentElement.lang = locale;
  document.documentElement.dir = isRTL(locale) ? 'rtl' : 'ltr';
};
