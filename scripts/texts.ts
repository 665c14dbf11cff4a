import { mkdir, readdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { glob } from 'tinyglobby';
import { compactUnits, countryIds, countryTexts, languageNames } from './intlData';
import { findChanged, joinTexts, type Texts } from './joinTexts';
import { readSources } from './modules';
import { cutSections, textNeeds } from './textNeeds';

// Generates what the app loads of its texts: one pack per language and area, the packs that each area needs, and types that make
// wrong ids and missing values compile errors.

const root = fileURLToPath(new URL('..', import.meta.url));
const target = path.join(root, 'src/base/texts/generated');
/** Hashes of the English texts at the time of their translation. */
const translatedFile = path.join(root, 'scripts/translated.json');

/** Replaces a generated file at once, so that other processes never read a part of it. Returns whether it has changed. */
async function writeIfChanged(name: string, text: string) {
  const file = path.join(target, name);
  if ((await readFile(file, 'utf8').catch(() => '')) === text) return false;
  await writeFile(`${file}.${process.pid}`, text);
  await rename(`${file}.${process.pid}`, file);
  return true;
}

/** TypeScript type of a text's values. `undefined` if it has none. */
const typeOf = (values: Map<string, string>) =>
  values.size ? `{ ${[...values].map(([name, type]) => `'${name}': ${type}`).join('; ')} }` : 'undefined';

/**
 * Generates all files, and returns whether any has `changed`. The other results are for reports: the English texts, the ids that
 * exist in all languages (`translated`), counts of missing texts per file, and errors in the texts.
 */
export async function generateTexts() {
  const names = await glob('src/**/texts/*.json', { cwd: root, ignore: '**/generated/**' });
  const files = names.toSorted().map(async (name) => {
    const text = await readFile(path.join(root, name), 'utf8');
    try {
      return [name, JSON.parse(text)] as const;
    } catch (error) {
      throw new Error(`${name} can't be read: ${String(error)}`, { cause: error });
    }
  });
  const { packs, packOf, values, english, translated, missing, problems } = joinTexts(
    Object.fromEntries(await Promise.all(files)),
  );

  const messages = [...values].map(([id, needed]) => `  '${id}': ${typeOf(needed)};\n`).join('');
  for (const id of countryIds) packOf.set(id, 'countries');
  const sources = await readSources(root, 'src/**/*.{ts,tsx}', ['**/*.test.*', '**/generated/**']);
  // `inSections`: texts for parts of the app that load their own, such as those of the home page. They share one pack.
  const { needs, inSections, problems: strays } = textNeeds(sources, packOf);
  // Without the variants of the sister edition, such as "zh-CN.dunra".
  const spoken = Object.keys(packs).filter((language) => !language.includes('.'));
  const units = Object.fromEntries(spoken.map((language) => [language, compactUnits(language)]));
  const written: Record<string, string> = {
    'messages.ts': `export interface Messages {\n${messages}}\n`,
    'needs.ts': `export const needs = ${JSON.stringify(needs, undefined, 2)} as const;\n`,
    'intl/languageNames.json': JSON.stringify(languageNames()),
    'intl/compactUnits.ts': `export const compactUnits: Record<string, [from: number, size: number, unit: string][]> = ${JSON.stringify(units)};\n`,
  };
  let languages = '';
  for (const [language, whole] of Object.entries(packs)) {
    const areas = cutSections({ ...whole, countries: countryTexts(language) }, inSections);
    // The texts of the first page are part of the language's module. Those of other areas are loaded when they are needed.
    const loaders = Object.keys(areas)
      .filter((area) => area !== 'first')
      .map((area) => `  '${area}': () => import('./${language}.${area}.json'),\n`);
    written[`${language}.texts.ts`] =
      `import first from './${language}.first.json';\n\nexport { first };\nexport const areas = {\n${loaders.join('')}};\n`;
    languages += `  '${language}': () => import('./${language}.texts'),\n`;
    for (const [area, texts] of Object.entries(areas))
      written[`${language}.${area}.json`] = JSON.stringify(texts);
  }
  written['languages.ts'] = `export const languages = {\n${languages}};\n`;

  await mkdir(path.join(target, 'intl'), { recursive: true });
  const changes = await Promise.all(
    Object.entries(written).map(([name, text]) => writeIfChanged(name, text)),
  );
  const old = (await readdir(target)).filter((name) => /\.(json|ts)$/.test(name) && !(name in written));
  await Promise.all(old.map((name) => rm(path.join(target, name), { force: true })));
  return {
    changed: changes.includes(true),
    english,
    translated,
    missing,
    problems: [...problems, ...strays],
  };
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const { english, translated, missing, problems } = await generateTexts();
  const isDetailed = process.argv.includes('--missing');
  for (const [language, files] of Object.entries(missing)) {
    const counts = Object.values(files);
    const details = Object.entries(files).map(([file, count]) => `\n  ${file} ${count}`);
    if (counts.length)
      console.log(
        `${language}: ${counts.reduce((sum, count) => sum + count)} texts are still English${isDetailed ? details.join('') : ''}`,
      );
  }
  const isUpToDate = process.argv.includes('--translated');
  const known: Texts = JSON.parse(await readFile(translatedFile, 'utf8'));
  // With `--translated`, all translations count as up to date: `{}` drops the hashes of the texts that they were made from.
  const { changed, marks } = isUpToDate
    ? findChanged(english, new Set([...translated, ...Object.keys(known)]), {})
    : findChanged(english, translated, known);
  await writeFile(translatedFile, `${JSON.stringify(marks, undefined, 2)}\n`);
  if (changed.length)
    console.log(
      `The English of these texts has changed since they were translated:\n  ${changed.join('\n  ')}\nBring their translations up to date, then run \`npm run texts -- --translated\`. A new meaning gets a new id instead.`,
    );
  if (problems.length) console.error(problems.join('\n'));
  process.exitCode = problems.length ? 1 : 0;
}
