import { execa } from 'execa';
import type { Texts } from './joinTexts';
import { idsIn, moduleOf, readSources, targetOf } from './modules';

/** Imports that exist at run time, static and lazy. Type imports are checked by the compiler. */
const imports =
  /^(?:import|export)\b(?! type\b)[^;'=(]*'([^']+)'|\b(?:import|importActual)(?:<[^']*>)?\(\s*['"`]([^'"`]+)['"`]/gm;
const folderOf = (file: string) => file.slice(0, file.lastIndexOf('/') + 1);
const isTest = (file: string) => /\.test\.tsx?$/.test(file);
/** Files that affect all tests. */
const setup = /^(vitest\.config\.mts|package-lock\.json|tsconfig\.json|scripts\/vi(test|te)\/.*)$/;
/** Starts all services of the sandbox. A test rarely depends on the services of another area. */
const sandboxStart = 'sandbox/startSandbox';
/** Returns "card" for files in src/card and sandbox/card, and for sandbox/contracts/card.ts. */
const areaOf = (file: string) => /^\w+\/(?:contracts\/)?(\w+)/.exec(file)?.[1] ?? '';
/** Tests that read source files depend on all of them. */
const readsSources = /\bread(dir|File)(Sync)?\(/;

/**
 * Returns the tests that import a changed file, directly or through others, or that show a changed text. `sources` maps paths to
 * file contents. Changed files outside `sources` that aren't imported, such as lint rules, affect the tests in their folder.
 */
export const findAffected = (
  sources: Record<string, string>,
  changed: readonly string[],
  changedTexts: ReadonlySet<string> = new Set(),
): string[] => {
  const tests = Object.keys(sources).filter(isTest);
  if (changed.some((file) => setup.test(file))) return tests;

  const importers = new Map<string, Set<string>>();
  for (const [file, source] of Object.entries(sources))
    // `now` is the path of a static import, `later` that of a lazy one.
    for (const [, now, later] of source.matchAll(imports)) {
      const target = targetOf(file, now ?? later ?? '');
      importers.set(target, (importers.get(target) ?? new Set()).add(moduleOf(file)));
    }

  const textFiles = Object.keys(sources).filter((file) => idsIn(sources[file] ?? '', changedTexts).length);
  const reached = new Set([...changed, ...textFiles].map(moduleOf));
  const isStartChanged = reached.has(sandboxStart);
  // Continues with modules that are added to the set. Tests that only use an unchanged `sandboxStart` follow in `sandboxUsers`.
  for (const name of reached)
    if (name !== sandboxStart || isStartChanged)
      for (const importer of importers.get(name) ?? []) reached.add(importer);

  const areas = new Set(changed.filter((file) => file.startsWith('sandbox/')).map(areaOf));
  // Code of the sandbox that isn't named after an area of the app, such as `core`, is used by the services of all areas.
  const isSharedSandboxCode = [...areas].some(
    (area) => !tests.some((file) => file.startsWith(`src/${area}/`)),
  );
  // If the shared start of the sandbox is unchanged, tests that use it are affected only by services of their own area.
  const sandboxUsers = new Set(reached.has(sandboxStart) && !isStartChanged ? [sandboxStart] : []);
  for (const name of sandboxUsers)
    for (const importer of importers.get(name) ?? []) sandboxUsers.add(importer);

  const notImported = changed.filter((file) => !(file in sources) && !importers.has(moduleOf(file)));
  const foldersOfNotImported = new Set(notImported.map(folderOf));
  return tests.filter(
    (file) =>
      reached.has(moduleOf(file)) ||
      (sandboxUsers.has(moduleOf(file)) && (isSharedSandboxCode || areas.has(areaOf(file)))) ||
      foldersOfNotImported.has(folderOf(file)) ||
      (changed.length > 0 && readsSources.test(sources[file] ?? '')),
  );
};

const git = async (...options: string[]) => {
  const { stdout } = await execa('git', options);
  return stdout.split('\n').filter(Boolean);
};

/** Ids of the English texts that differ from the last commit. Tests run in English. */
const findChangedTexts = async (files: string[], sources: Record<string, string>) => {
  const ids = files.map(async (file) => {
    const { stdout, failed } = await execa('git', ['show', `HEAD:${file}`], { reject: false });
    const before: Texts = failed ? {} : JSON.parse(stdout);
    const now: Texts = JSON.parse(sources[file] ?? '{}');
    return Object.keys({ ...before, ...now }).filter((id) => before[id] !== now[id]);
  });
  return new Set((await Promise.all(ids)).flat());
};

/** Tests that the changes since the last commit may have broken. */
export const affectedTests = async (): Promise<string[]> => {
  const [changed, created, sources] = await Promise.all([
    git('diff', '--name-only', '--no-renames', 'HEAD'),
    git('ls-files', '--others', '--exclude-standard'),
    readSources(
      '.',
      ['{src,sandbox,lint,phone,scripts}/**/*.{ts,tsx,mts}', 'src/**/texts/en.json'],
      ['**/generated/**'],
    ),
  ]);
  const files = [...changed, ...created];
  const texts = files.filter((file) => file.endsWith('/texts/en.json'));
  return findAffected(sources, files, await findChangedTexts(texts, sources));
};
