import { readFile } from 'node:fs/promises';
import { glob } from 'tinyglobby';

// Journeys name buttons and fields in English, whatever the language of the phone.

const readTexts = async (language: string) => {
  const files = await glob(`src/base/texts/generated/${language}.*.json`);
  const packs = await Promise.all(files.map((file) => readFile(file, 'utf8')));
  return Object.assign({}, ...packs.map((pack) => JSON.parse(pack))) as Record<string, string>;
};

/** Returns the possible translations of an English text: one for each text id, and the text itself, which may be data. */
export const loadTranslations = async (locale: string) => {
  // Chinese has a file per region, other languages have one for all.
  const language = locale.startsWith('zh') ? locale : (locale.split('-', 1)[0] ?? '');
  const [english, translations] = await Promise.all([readTexts('en'), readTexts(language)]);
  return (text: string) => {
    const ids = Object.keys(english).filter((id) => english[id] === text);
    return [...new Set([text, ...ids.flatMap((id) => translations[id] ?? [])])];
  };
};

/** Texts with changing numbers count as the same. */
const withoutNumbers = (text: string) => text.replaceAll(/\d[\d.,]*/g, '0');
/** Placeholders such as {coin}, also with variants in braces. */
const placeholder = /\{[^{}]*(?:\{[^{}]*\}[^{}]*)*\}/g;
const asPattern = (text: string) =>
  new RegExp(
    `^${text
      .split(placeholder)
      .map((part) => withoutNumbers(part).replaceAll(/[$()*+.?[\\\]^{|}]/g, '\\$&'))
      .join('.*')}$`,
    's',
  );

/**
 * Returns a function that finds the app's text behind a displayed one: "Buy {coin}" for "Buy BTC", undefined for "Bitcoin". With
 * it, tours, which press all buttons of the app, recognize a button whatever data it shows.
 */
export const loadTextTemplates = async () => {
  const texts = [...new Set(Object.values(await readTexts('en')))];
  const plain = new Set(texts.filter((text) => !text.includes('{')));
  // Patterns of texts with hardly any letters would match too much.
  const patterns = texts.flatMap((text) =>
    /\p{L}{3}/u.test(text.replaceAll(placeholder, '')) && !plain.has(text)
      ? { text, pattern: asPattern(text) }
      : [],
  );
  const textsByKind = new Map<string, string | undefined>();
  return (shown: string) => {
    if (plain.has(shown)) return shown;
    const kind = withoutNumbers(shown);
    if (!textsByKind.has(kind))
      textsByKind.set(kind, patterns.find(({ pattern }) => pattern.test(kind))?.text);
    return textsByKind.get(kind);
  };
};
