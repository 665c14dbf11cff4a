/** What a text can turn the words around it with: marks of direction, breaks of lines, and what is not seen. */
const unsafe = /[\p{Cc}\u061C\u200B\u200E\u200F\u2028-\u202E\u2060-\u206F\uFEFF]+/gu;
/** A longer name would push away what is said of it. */
const longest = 32;

/**
 * A name that its owner chose, for the middle of a sentence: it neither turns the words behind it round nor breaks them.
 * Nothing is left of a name without anything to see.
 */
export const quoted = (name: string): string => {
  const letters = [...name.replace(unsafe, ' ').replace(/\s+/g, ' ').trim()];
  if (!letters.length) return '';
  const shown = letters.length > longest ? [...letters.slice(0, longest - 1), '…'] : letters;
  return `\u2068${shown.join('')}\u2069`;
};
