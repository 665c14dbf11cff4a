/** Whether a language is read from right to left. */
export const isRTL = (locale: string): boolean => /^(ar|fa|he|ur)\b/.test(locale);

/** Between words that run from right to left, what is written from left to right would fall apart without this mark before it. */
export const leftToRight = '\u200E';
