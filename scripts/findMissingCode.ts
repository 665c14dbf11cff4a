/*
 * Checks the exported web build for modules that a page needs but none of its scripts bring. It
 * reads the scripts, takes the table of needed files from the runtime script, and follows module
 * dependencies for each entry. The result is one line per incomplete entry, or undefined if
 * nothing is absent.
 */
import { readdir, readFile } from 'node:fs/promises';
import path from 'node:path';
import { parseBundle } from './metro/splitShared.cjs';

interface Module {
  id: number;
  /** What has to be there before the module runs. */
  ids: number[];
}

const scripts = 'dist/web/_expo/static/js/web';

/** Which pages of the web build would fail for want of code that they need: the files are cut by our own rules. */
export const findMissingCode = async (): Promise<string | undefined> => {
  const names = (await readdir(scripts)).filter((name) => name.endsWith('.js'));
  const sources = new Map<string, string>();
  for (const name of names) sources.set(name, await readFile(path.join(scripts, name), 'utf8'));
  const runtime = names.find((name) => name.startsWith('__expo-metro-runtime')) ?? '';
  // Captures the object passed to the function call that ends with `})({…});`. It has to be valid
  // JSON for the parser below.
  const table = /\}\)\((\{.*\})\);/s.exec(sources.get(runtime) ?? '')?.[1];
  if (!table) return 'The build has no table of what each page needs.';
  const needs: Record<string, string[]> = JSON.parse(table);

  const page = await readFile('dist/web/index.html', 'utf8');
  const modulesOf = (name: string): Module[] => parseBundle(sources.get(name) ?? '').modules;
  const modules = new Map(names.map((name) => [name, modulesOf(name)]));
  // Modules in scripts that `index.html` names count as present for every entry.
  const first = new Set(
    names
      .filter((name) => page.includes(name))
      .flatMap((name) => modules.get(name)?.map(({ id }) => id) ?? []),
  );

  const missing = Object.entries(needs).flatMap(([user, files]) => {
    const own = modules.get(path.basename(user)) ?? [];
    const brought = new Map(
      [...own, ...files.flatMap((file) => modules.get(path.basename(file)) ?? [])].map((one) => [
        one.id,
        one,
      ]),
    );
    // An entry without modules of its own, such as `shared:12`, starts from module 12.
    const wanted = new Set(own.length ? own.map(({ id }) => id) : [Number(user.replace('shared:', ''))]);
    const absent: number[] = [];
    // A Set also visits ids added during the loop, each once, so circular dependencies end. If
    // module 1 needs 2 and 3, and only 2 is in `first`, 3 is reported unless a listed file brings
    // it.
    for (const id of wanted) {
      if (first.has(id)) continue;
      const found = brought.get(id);
      if (found) for (const next of found.ids) wanted.add(next);
      else absent.push(id);
    }
    return absent.length ? [`${user} lacks the modules ${absent.join(', ')}`] : [];
  });
  return missing.length ? missing.join('\n') : undefined;
};
