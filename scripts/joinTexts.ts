import path from 'node:path';
import { type MessageFormatElement, parse, TYPE } from '@formatjs/icu-messageformat-parser';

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

const languageOf = (file: string) => path.basename(file, '.json');

/** The values that a text asks for, with their types. */
function valuesOf(elements: MessageFormatElement[], found: Values = new Map()): Values {
  for (const element of elements) {
    const type = valueTypes[element.type];
    if (type && 'value' in element && found.get(element.value) !== 'number') found.set(element.value, type);
    if ('options' in element)
      for (const option of Object.values(element.options)) valuesOf(option.value, found);
  }
  return found;
}

/**
 * Joins the texts of all areas into one pack a language, with English wherever a language lacks a text, and tells
 * which values each text needs. `files` are the texts by path: `src/wallet/texts/en.json` and its kind.
 */
export function joinTexts(files: Record<string, Texts>) {
  const problems: string[] = [];
  const english = new Map<string, { file: string; values: Values }>();
  const packs: Record<string, Texts> = { en: {} };

  const check = (file: string, id: string, text: string) => {
    const values = valuesOf(parse(text, { ignoreTag: true }));
    const original = english.get(id);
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
    const pack = (packs[languageOf(file)] ??= { ...packs.en });
    for (const [id, text] of Object.entries(texts)) {
      try {
        check(file, id, text);
        pack[id] = text;
      } catch (error) {
        problems.push(`${file}: "${id}" can't be read: ${String(error)}`);
      }
    }
  }
  return { packs, values: new Map([...english].map(([id, { values }]) => [id, values])), problems };
}
