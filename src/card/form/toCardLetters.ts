import type { Validator } from './validators';

/** Letters that don't consist of a basic letter and an accent. */
const replacements: Partial<Record<string, string>> = {
  ß: 'ss',
  æ: 'ae',
  œ: 'oe',
  ø: 'o',
  ł: 'l',
  đ: 'd',
  ð: 'd',
  þ: 'th',
  ı: 'i',
  '’': "'",
  '–': '-',
};
/** German passports and cards spell umlauts with two letters, other languages omit the dots. */
const germanReplacements = { ä: 'ae', ö: 'oe', ü: 'ue' };

const withoutAccents = (text: string, locale: string) => {
  const letters: typeof replacements = { ...replacements, ...(locale === 'de' && germanReplacements) };
  return Array.from(text.normalize('NFC'), (letter) => {
    const replacement = letters[letter.toLowerCase()];
    if (replacement === undefined) return letter;
    const isCapital = letter !== letter.toLowerCase();
    return isCapital ? replacement.charAt(0).toUpperCase() + replacement.slice(1) : replacement;
  })
    .join('')
    .normalize('NFD')
    .replace(/\p{Mn}/gu, '');
};

/** Spells an invalid text with the letters that a card can carry, such as "Jose" for "José". Undefined if that isn't enough. */
export const toCardLetters = (text: string, validate: Validator, locale: string): string | undefined => {
  // Validators return an error text, or undefined for a valid value.
  const isValid = (value: string) => !validate(value);
  if (!text || isValid(text)) return undefined;
  const plainText = withoutAccents(text, locale);
  return [plainText, plainText.replace(/'/g, ' '), plainText.replace(/['\-.]/g, ' ')]
    .map((candidate) => candidate.replace(/ +/g, ' ').trim())
    .find((candidate) => isValid(candidate));
};
