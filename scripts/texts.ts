import { mkdir, readFile, rename, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { glob } from 'tinyglobby';
import { joinTexts } from './joinTexts';

// Writes what the app reads of its texts: a pack for each language, and the types by which a wrong id or a
// missing value does not compile.

const root = fileURLToPath(new URL('..', import.meta.url));
const target = path.join(root, 'src/base/texts/generated');

async function writeIfChanged(name: string, text: string) {
  const file = path.join(target, name);
  if ((await readFile(file, 'utf8').catch(() => '')) === text) return false;
  await writeFile(`${file}.${process.pid}`, text);
  await rename(`${file}.${process.pid}`, file);
  return true;
}

const typeOf = (values: Map<string, string>) =>
  values.size ? `{ ${[...values].map(([name, type]) => `'${name}': ${type}`).join('; ')} }` : 'undefined';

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
  const { packs, firstIds, values, missing, problems } = joinTexts(
    Object.fromEntries(await Promise.all(files)),
  );

  const messages = [...values].map(([id, needed]) => `  '${id}': ${typeOf(needed)};\n`).join('');
  const loaders = Object.keys(packs).map(
    (name) =>
      `  '${name}': { first: () => import('./${name}.first.json'), rest: () => import('./${name}.json') },\n`,
  );
  const partOf = (texts: Record<string, string>, isFirst: boolean) =>
    JSON.stringify(Object.fromEntries(Object.entries(texts).filter(([id]) => firstIds.has(id) === isFirst)));
  await mkdir(target, { recursive: true });
  const written = await Promise.all([
    writeIfChanged('messages.ts', `export interface Messages {\n${messages}}\n`),
    writeIfChanged('packs.ts', `export const packs = {\n${loaders.join('')}};\n`),
    ...Object.entries(packs).flatMap(([name, texts]) => [
      writeIfChanged(`${name}.first.json`, partOf(texts, true)),
      writeIfChanged(`${name}.json`, partOf(texts, false)),
    ]),
  ]);
  return { changed: written.includes(true), missing, problems };
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const { missing, problems } = await generateTexts();
  const isDetailed = process.argv.includes('--missing');
  for (const [language, files] of Object.entries(missing)) {
    const counts = Object.values(files);
    const details = Object.entries(files).map(([file, count]) => `\n  ${file} ${count}`);
    if (counts.length)
      console.log(
        `${language}: ${counts.reduce((sum, count) => sum + count)} texts are still English${isDetailed ? details.join('') : ''}`,
      );
  }
  if (problems.length) console.error(problems.join('\n'));
  process.exitCode = problems.length ? 1 : 0;
}
