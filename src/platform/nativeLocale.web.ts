/** The language and region that the user reads pages in: "de-CH". Nobody reads where there is no browser. */
export const readLocale = (): string => globalThis.navigator?.language ?? 'en';

/** Whether a language is read from right to left. */
export const isRTL = (locale: string): boolean => /^(ar|fa|he|ur)\b/.test(locale);

/** The page says which language it speaks, and which way its lines run. */
export const setNativeLocale = (locale: string) => {
  document.documentElement.lang = locale;
  document.documentElement.dir = isRTL(locale) ? 'rtl' : 'ltr';
};
