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

/** The languages of the app. Texts that only the sister edition words in another way stand in files of their own. */
const languages = [...Object.keys(appLanguages), 'en.dunra', 'zh-CN.dunra', 'zh-TW.dunra'];
/** What stands in where a language lacks a text, the last one first. */
const basesOf = (language: string) =>
  language.endsWith('.dunra') ? ['en', 'en.dunra', language.replace('.dunra', '')] : ['en'];

/** Values that the app itself gives to every text. */
const appValues = new Set(['app_name', 'app_short_name', 'end_point']);

/** The app around its pages, the views for all and the frame of the page that the app starts with: their texts come first. */
const firstFiles = /^src\/(app|base|component|home\/screens\/home)\//;
const packOf = (file: string) => (firstFiles.test(file) ? 'first' : (file.split('/')[1] ?? ''));

/** A letter of another script that looks alike: "Pусский" with a Latin P is found by no search, and read aloud wrongly. */
const mixedWord = /\p{sc=Latin}[\p{sc=Cyrl}\p{sc=Grek}]|[\p{sc=Cyrl}\p{sc=Grek}]\p{sc=Latin}/u;

const languageOf = (file: string) => path.basename(file, '.json');

/** The values that a text asks for, with their types. */
function valuesOf(elements: MessageFormatElement[], found: Values = new Map()): Values {
  for (const element of elements) {
    const type = valueTypes[element.type];
    if (type && 'value' in element && !appValues.has(element.value) && found.get(element.value) !== 'number')
      found.set(element.value, type);
    if ('options' in element)
      for (const option of Object.values(element.options)) valuesOf(option.value, found);
  }
  return found;
}

/** How many texts of each file a language lacks. */
function countMissing(english: Map<string, { file: string }>, texts: Texts) {
  const counts: Record<string, number> = {};
  for (const [id, { file }] of english) if (!(id in texts)) counts[file] = (counts[file] ?? 0) + 1;
  return counts;
}

const markOf = (text: string) => createHash('sha256').update(text).digest('hex').slice(0, 8);

/**
 * Which English texts have changed since they were translated. `translated` are the ids that all languages have, `known` the
 * marks of texts from the time of their translation; `marks` are the ones to know from now on. A language that has just come
 * in lacks most texts: what was translated before stays known.
 */
export function findChanged(english: Texts, translated: ReadonlySet<string>, known: Texts) {
  const texts = Object.entries(english)
    .filter(([id]) => translated.has(id) || id in known)
    .toSorted(([a], [b]) => (a < b ? -1 : 1));
  const marks = Object.fromEntries(texts.map(([id, text]) => [id, known[id] ?? markOf(text)]));
  return { marks, changed: texts.filter(([id, text]) => marks[id] !== markOf(text)).map(([id]) => id) };
}

/**
 * Joins the texts of all areas into packs, one for each area and language, with English wherever a language lacks a
 * text. Tells which values each text needs, and which texts each language lacks. `files` are the texts by path:
 * `src/wallet/texts/en.json` and its kind.
 */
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
  const spoken = languages.filter((language) => !language.includes('.'));
  const isTranslated = (id: string) => spoken.every((language) => id in (own[language] ?? {}));
  const isSpoken = (language: string) =>
    !language.includes('.') || Object.keys(own[language] ?? {}).length > 0;
  return {
    /** By language, and then by area: "first" is what the first page and everything around it can show. */
    packs: Object.fromEntries(languages.filter(isSpoken).map((language) => [language, packsOf(language)])),
    /** In which pack a text stands. */
    packOf: new Map([...english].map(([id, { file }]) => [id, packOf(file)])),
    values: new Map([...english].map(([id, { values }]) => [id, values])),
    english: own.en ?? {},
    /** The ids of texts that all languages have. */
    translated: new Set(Object.keys(own.en ?? {}).filter(isTranslated)),
    /** By language and then by the English file that a translator would start from. */
    missing: Object.fromEntries(
      Object.entries(own)
        .filter(([language]) => !language.includes('.'))
        .map(([language, texts]) => [language, countMissing(english, texts)]),
    ),
    problems,
  };
}
