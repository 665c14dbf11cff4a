import { createHash } from 'node:crypto';
import path from 'node:path';
import { type MessageFormatElement, parse, TYPE } from '@formatjs/icu-messageformat-parser';
import { languages as appLanguages } from '../src/platform/build/languages';

export type Texts = Record<string, string>;
type Values = Map<string, string>;

const valueTypes: Partial<Record<TYPE, string>> = {
  [TYPE.argument]: 'string | number',
  [TYPE.number]: 'number',
  [TYPE.plural]: 'number',
  [TYPE.date]: 'number | Date',
  [TYPE.time]: 'number | Date',
  [TYPE.select]: 'string',
};

/** "dunra" is the sister edition, see `EDITION` in docs/settings.md. Its files contain only texts that it words differently. */
const languages = [...Object.keys(appLanguages), 'en.dunra', 'zh-CN.dunra', 'zh-TW.dunra'];
/** Languages that fill in missing texts, from lowest to highest priority. */
const basesOf = (language: string) =>
  language.endsWith('.dunra') ? ['en', 'en.dunra', language.replace('.dunra', '')] : ['en'];

/** Values that every text can use. */
const appValues = new Set(['app_name', 'app_short_name', 'end_point']);

/** Texts that the first page needs: those of the app's frame, the shared components and the home page. */
const firstFiles = /^src\/(app|base|component|home\/screens\/home)\//;
const packOf = (file: string) => (firstFiles.test(file) ? 'first' : (file.split('/')[1] ?? ''));

/** Finds look-alike letters of another script, such as a Latin P in "Pусский". They break search and screen readers. */
const mixedWord = /\p{sc=Latin}[\p{sc=Cyrl}\p{sc=Grek}]|[\p{sc=Cyrl}\p{sc=Grek}]\p{sc=Latin}/u;

const languageOf = (file: string) => path.basename(file, '.json');

/** Placeholders of a text, with their types. */
function valuesOf(elements: MessageFormatElement[], found: Values = new Map()): Values {
  for (const element of elements) {
    const type = valueTypes[element.type];
    // A value that is a number in one place of the text can't be a string in another.
    if (type && 'value' in element && !appValues.has(element.value) && found.get(element.value) !== 'number')
      found.set(element.value, type);
    if ('options' in element)
      for (const option of Object.values(element.options)) valuesOf(option.value, found);
  }
  return found;
}

/** Number of missing texts of a language by English file. */
function countMissing(english: Map<string, { file: string }>, texts: Texts) {
  const counts: Record<string, number> = {};
  for (const [id, { file }] of english) if (!(id in texts)) counts[file] = (counts[file] ?? 0) + 1;
  return counts;
}

/** Short hash of an English text, to detect later changes. */
const markOf = (text: string) => createHash('sha256').update(text).digest('hex').slice(0, 8);

/**
 * Finds English texts that have changed since their translation.
 *
 * - `translated`: ids that exist in all languages.
 * - `known`: hashes of the English texts when they were translated.
 * - `marks` of the result: the hashes to store. Texts keep theirs when a new, incomplete language is added.
 */
export function findChanged(english: Texts, translated: ReadonlySet<string>, known: Texts) {
  const texts = Object.entries(english)
    .filter(([id]) => translated.has(id) || id in known)
    .toSorted(([a], [b]) => (a < b ? -1 : 1));
  const marks = Object.fromEntries(texts.map(([id, text]) => [id, known[id] ?? markOf(text)]));
  return { marks, changed: texts.filter(([id, text]) => marks[id] !== markOf(text)).map(([id]) => id) };
}

/** Joins the texts of all areas into one pack per language and area. Missing translations are English. `files`: texts by path. */
export function joinTexts(files: Record<string, Texts>) {
  const problems = Object.values(appLanguages)
    .filter(({ title }) => mixedWord.test(title))
    .map(({ title }) => `src/platform/build/languages.ts: "${title}" mixes two scripts in a word`);
  const english = new Map<string, { file: string; values: Values }>();
  const own: Record<string, Texts> = Object.fromEntries(languages.map((language) => [language, {}]));

  const check = (file: string, id: string, text: string) => {
    const values = valuesOf(parse(text, { ignoreTag: true }));
    const original = english.get(id);
    if (mixedWord.test(text)) problems.push(`${file}: "${id}" mixes two scripts in a word`);
    if (languageOf(file) !== 'en') {
      const unknown = [...values.keys()].filter((name) => !original?.values.has(name));
      if (!original) problems.push(`${file}: "${id}" has no English text`);
      else if (unknown.length)
        problems.push(`${file}: "${id}" uses {${unknown}}, which the English text lacks`);
    } else if (original) problems.push(`${file}: "${id}" stands in ${original.file} too`);
    else english.set(id, { file, values });
  };

  const englishFirst = Object.entries(files).toSorted(
    ([a], [b]) => Number(languageOf(b) === 'en') - Number(languageOf(a) === 'en'),
  );
  for (const [file, texts] of englishFirst) {
    const pack = own[languageOf(file)];
    if (!pack) problems.push(`${file}: the app does not speak this language`);
    for (const [id, text] of Object.entries(texts)) {
      try {
        check(file, id, text);
        if (pack) pack[id] = text;
      } catch (error) {
        problems.push(`${file}: "${id}" can't be read: ${String(error)}`);
      }
    }
  }
  const packsOf = (language: string) => {
    const texts: Texts = Object.assign({}, ...[...basesOf(language), language].map((name) => own[name]));
    const packs: Record<string, Texts> = {};
    for (const [id, { file }] of english) (packs[packOf(file)] ??= {})[id] = texts[id] ?? '';
    return packs;
  };
  // Without the variants of the sister edition.
  const fullLanguages = languages.filter((language) => !language.includes('.'));
  const isTranslated = (id: string) => fullLanguages.every((language) => id in (own[language] ?? {}));
  // Variants of the sister edition only get packs if they have texts of their own.
  const hasPack = (language: string) =>
    !language.includes('.') || Object.keys(own[language] ?? {}).length > 0;
  return {
    /** By language and area. "first" has what the first page needs. */
    packs: Object.fromEntries(languages.filter(hasPack).map((language) => [language, packsOf(language)])),
    /** Pack by text id. */
    packOf: new Map([...english].map(([id, { file }]) => [id, packOf(file)])),
    /** Placeholders and their types by text id. */
    values: new Map([...english].map(([id, { values }]) => [id, values])),
    english: own.en ?? {},
    /** Ids that exist in all languages. */
    translated: new Set(Object.keys(own.en ?? {}).filter(isTranslated)),
    /** Number of missing texts by language and English file. */
    missing: Object.fromEntries(
      Object.entries(own)
        .filter(([language]) => !language.includes('.'))
        .map(([language, texts]) => [language, countMissing(english, texts)]),
    ),
    problems,
  };
}
