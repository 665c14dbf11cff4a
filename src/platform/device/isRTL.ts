/** Whether a language is read from right to left. */
export const isRTL = (locale: string): boolean => /^(ar|fa|he|ur)\b/.test(locale);

/**
 * Holds together what is written from left to right, such as "-7.5 BTC", where it stands among words that run from right to left.
 * The line around it keeps its own direction.
 */
export const leftToRight = (text: string, locale: string): string =>
  isRTL(locale) ? `\u2066${text}\u2069` : text;
