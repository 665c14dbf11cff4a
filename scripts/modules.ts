import { readFile } from 'node:fs/promises';
import path from 'node:path';
import { glob } from 'tinyglobby';

// How the sources name each other, and the texts that they show.

/** A text's id, or the beginning of one that is completed at run time. A letter or two begin the path of a drawing. */
const words = /['"`]([\w.:-]{3,})(['"`]|\$\{)/g;

/** `x.ts`, `x.web.ts` and their kind are one module. */
export const moduleOf = (file: string) => file.replace(/(\.(web|native|ios|android))?\.tsx?$/, '');

/** The module that a file means when it imports this. */
export const targetOf = (file: string, source: string) =>
  moduleOf(
    source.startsWith('@/') ? `src/${source.slice(2)}` : path.posix.join(path.posix.dirname(file), source),
  );

/** Which of these ids a source names. */
export const idsIn = (source: string, ids: ReadonlySet<string>): string[] =>
  Array.from(source.matchAll(words)).flatMap(([, word = '', end]) => {
    if (end === '${') return [...ids].filter((id) => id.startsWith(word));
    return ids.has(word) ? [word] : [];
  });

/** Files of the project with what stands in them. */
export const readSources = async (
  cwd: string,
  patterns: string | string[],
  ignore: string[],
): Promise<Record<string, string>> => {
  const names = await glob(patterns, { cwd, ignore });
  const read = names.toSorted().map(async (name) => [name, await readFile(path.join(cwd, name), 'utf8')]);
  return Object.fromEntries(await Promise.all(read));
};
