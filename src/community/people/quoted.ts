/**
 * What a text can turn the words around it with: marks of direction, breaks of lines, and what is not seen. Letters without
 * a shape are among it: a name of these alone would leave a hole in the sentence.
 */
const unsafe =
  /[\u034F\p{Cc}\u00AD\u061C\u115F\u1160\u180E\u200B\u200E\u200F\u2028-\u202E\u2060-\u206F\u2800\u3164\uFEFF\uFFA0]+/gu;
/** A longer name would push away what is said of it. */
const longest = 32;

/** What somebody else has written, in one line and without anything that can't be seen. */
export const plainText = (text: string): string => text.replace(unsafe, ' ').replace(/\s+/g, ' ').trim();

/** A name that somebody else chose, to be kept as one's own. */
export const plainName = (name: string): string => {
  const letters = [...plainText(name)];
  return letters.length > longest ? `${letters.slice(0, longest - 1).join('')}…` : letters.join('');
};

/**
 * A name that its owner chose, for the middle of a sentence: it neither turns the words behind it round nor breaks them.
 * Nothing is left of a name without anything to see.
 */
export const quoted = (name: string): string => {
  const shown = plainName(name);
  return shown && `\u2068${shown}\u2069`;
};
