/** Whether a language is read from right to left. */
export const isRTL = (locale: string): boolean => /^(ar|fa|he|ur)\b/.test(locale);

/**
 * Holds together what is written from left to right, such as "-7.5 BTC", where it stands among words that run from right to left.
 * The line around it keeps its own direction.
 */
export const leftToRight = (text: string, locale: string): string => {
  if (!isRTL(locale)) return text;
  // "3.5 billion" is read from the right, where its last part is a word of the language.
  const [, figure, word] = /^([^\u0590-\u08FF]*\d)(\s*[\u0590-\u08FF].*)$/.exec(text) ?? [];
  return word ? `\u2067\u2066${figure}\u2069${word}\u2069` : `\u2066${text}\u2069`;
};

/** The same text without what holds it together, for whoever adds to it. */
export const withoutDirection = (text: string): string => text.replaceAll(/[\u2066\u2067\u2069]/g, '');
