/**
 * Characters that could change the surrounding text: direction marks, line breaks and invisible characters. Includes letters
 * without a visible shape, as a name of only these would leave a gap in the sentence.
 */
const unsafeCharacters =
  /[\u034F\p{Cc}\u00AD\u061C\u115F\u1160\u180E\u200B\u200E\u200F\u2028-\u202E\u2060-\u206F\u2800\u3164\uFEFF\uFFA0]+/gu;
/** Maximum length of names: longer ones would push away the text after them. */
const maxLength = 32;

/** Text of other users in a single line, without invisible characters. */
export const cleanText = (text: string): string =>
  text.replace(unsafeCharacters, ' ').replace(/\s+/g, ' ').trim();

/** Name chosen by another user, shortened and without invisible characters. To display it in a text, use `isolatedName`. */
export const cleanName = (name: string): string => {
  const letters = [...cleanText(name)];
  return letters.length > maxLength ? `${letters.slice(0, maxLength - 1).join('')}…` : letters.join('');
};

/**
 * Name of another user for use in a sentence. Isolated, so that its text direction doesn't affect the other words. Empty if the
 * name has no visible characters.
 */
export const isolatedName = (name: string): string => {
  const visibleName = cleanName(name);
  return visibleName && `\u2068${visibleName}\u2069`;
};
