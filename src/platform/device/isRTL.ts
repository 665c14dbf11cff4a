/** Whether a language is written from right to left. */
export const isRTL = (locale: string): boolean => /^(ar|fa|he|ur)\b/.test(locale);

/** Isolates left-to-right text such as "-7.5 BTC" within right-to-left text. The surrounding line keeps its direction. */
export const leftToRight = (text: string, locale: string): string => {
  if (!isRTL(locale)) return text;
  // In "3.5 billion", the word is written from right to left, and only the number from left to right. So both are isolated
  // separately.
  const [, figure, word] = /^([^\u0590-\u08FF]*\d)(\s*[\u0590-\u08FF].*)$/.exec(text) ?? [];
  return word ? `\u2067\u2066${figure}\u2069${word}\u2069` : `\u2066${text}\u2069`;
};

/** Puts a sign before a formatted number. If the number is isolated, the sign would otherwise move to its other side. */
export const withSign = (sign: string, figure: string): string =>
  figure.replace(/^[\u2066\u2067]*/, (start) => start + sign);

/** Removes the isolating characters, so that text can be appended. */
export const withoutDirection = (text: string): string => text.replaceAll(/[\u2066\u2067\u2069]/g, '');
