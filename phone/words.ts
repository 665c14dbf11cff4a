import { readFile } from 'node:fs/promises';
import { glob } from 'tinyglobby';

// Steps use English names of buttons and fields, whatever the language of the phone.

const readTexts = async (language: string) => {
  const files = await glob(`src/base/texts/generated/${language}.*.json`);
  const packs = await Promise.all(files.map((file) => readFile(file, 'utf8')));
  return Object.assign({}, ...packs.map((pack) => JSON.parse(pack))) as Record<string, string>;
};

/** Returns the possible translations of an English text: one for each text id, and the text itself, which may be data. */
export const readWords = async (locale: string) => {
  const language = locale.startsWith('zh') ? locale : (locale.split('-', 1)[0] ?? '');
  const [english, own] = await Promise.all([readTexts('en'), readTexts(language)]);
  return (text: string) => {
    const ids = Object.keys(english).filter((id) => english[id] === text);
    return [...new Set([text, ...ids.flatMap((id) => own[id] ?? [])])];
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

/** Returns a function that finds the app's text behind a displayed one: "Buy {coin}" for "Buy BTC", nothing for "Bitcoin". */
export const readWordings = async () => {
  const texts = [...new Set(Object.values(await readTexts('en')))];
  const plain = new Set(texts.filter((text) => !text.includes('{')));
  // Patterns of texts with hardly any letters would match too much.
  const patterns = texts.flatMap((text) =>
    /\p{L}{3}/u.test(text.replaceAll(placeholder, '')) && !plain.has(text)
      ? { text, pattern: asPattern(text) }
      : [],
  );
  const known = new Map<string, string | undefined>();
  return (shown: string) => {
    if (plain.has(shown)) return shown;
    const kind = withoutNumbers(shown);
    if (!known.has(kind)) known.set(kind, patterns.find(({ pattern }) => pattern.test(kind))?.text);
    return known.get(kind);
  };
};
