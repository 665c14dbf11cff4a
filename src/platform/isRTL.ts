/** Whether a language is read from right to left. */
export const isRTL = (locale: string): boolean => /^(ar|fa|he|ur)\b/.test(locale);
