import { readFile } from 'node:fs/promises';
import path from 'node:path';
import { glob } from 'tinyglobby';

// Reads imports and text ids from source files.

/** A text id, or the constant prefix of one that is built at run time. Shorter strings would match SVG paths. */
const words = /['"`]([\w.:-]{3,})(['"`]|\$\{)/g;

/** Module path without extension: x.ts and x.web.ts are the same module. */
export const moduleOf = (file: string) => file.replace(/(\.(web|native|ios|android))?\.tsx?$/, '');

/** Resolves an import of a file. */
export const targetOf = (file: string, source: string) =>
  moduleOf(
    source.startsWith('@/') ? `src/${source.slice(2)}` : path.posix.join(path.posix.dirname(file), source),
  );

/** Returns the given text ids that occur in a source. */
export const idsIn = (source: string, ids: ReadonlySet<string>): string[] =>
  Array.from(source.matchAll(words)).flatMap(([, word = '', end]) => {
    if (end === '${') return [...ids].filter((id) => id.startsWith(word));
    return ids.has(word) ? [word] : [];
  });

/** Returns file contents by path. */
export const readSources = async (
  cwd: string,
  patterns: string | string[],
  ignore: string[],
): Promise<Record<string, string>> => {
  const names = await glob(patterns, { cwd, ignore });
  const read = names.toSorted().map(async (name) => [name, await readFile(path.join(cwd, name), 'utf8')]);
  return Object.fromEntries(await Promise.all(read));
};
