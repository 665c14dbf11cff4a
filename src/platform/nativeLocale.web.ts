/** The page says which language it speaks, and which way its lines run. */
export const setNativeLocale = (locale: string) => {
  document.documentElement.lang = locale;
  document.documentElement.dir = /^(ar|fa|he|ur)\b/.test(locale) ? 'rtl' : 'ltr';
};
