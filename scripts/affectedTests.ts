import { execa } from 'execa';
import type { Texts } from './joinTexts';
import { idsIn, moduleOf, readSources, targetOf } from './modules';

/** What a file runs of others, now or later: types alone are the compiler's matter. */
const imports =
  /^(?:import|export)\b(?! type\b)[^;'=(]*'([^']+)'|\b(?:import|importActual)(?:<[^']*>)?\(\s*['"`]([^'"`]+)['"`]/gm;
const folderOf = (file: string) => file.slice(0, file.lastIndexOf('/') + 1);
const isTest = (file: string) => /\.test\.tsx?$/.test(file);
/** How tests run at all. */
const setup = /^(vitest\.config\.mts|package-lock\.json|tsconfig\.json|scripts\/vi(test|te)\/.*)$/;
/** Behind it stand all services of the sandbox: hardly a test of one area notices how the servers of another one have changed. */
const exchange = 'sandbox/startSandbox';
const areaOf = (file: string) => file.split('/')[1] ?? '';
/** Who reads the sources themselves depends on each of them. */
const readsFiles = /\bread(dir|File)(Sync)?\(/;

/**
 * Which tests a change can have broken: those that lead to a changed file, or to one that shows a changed text. `sources` are
 * the files of the project by path. Tests also read what nobody imports: that lies beside them.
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
    for (const [, now, later] of source.matchAll(imports)) {
      const target = targetOf(file, now ?? later ?? '');
      importers.set(target, (importers.get(target) ?? new Set()).add(moduleOf(file)));
    }

  const showing = Object.keys(sources).filter((file) => idsIn(sources[file] ?? '', changedTexts).length);
  const reached = new Set([...changed, ...showing].map(moduleOf));
  const isWhole = reached.has(exchange);
  for (const name of reached)
    if (name !== exchange || isWhole) for (const importer of importers.get(name) ?? []) reached.add(importer);

  const areas = new Set(changed.filter((file) => file.startsWith('sandbox/')).map(areaOf));
  const isShared = [...areas].some((area) => !tests.some((file) => file.startsWith(`src/${area}/`)));
  const served = new Set(reached.has(exchange) && !isWhole ? [exchange] : []);
  for (const name of served) for (const importer of importers.get(name) ?? []) served.add(importer);

  const loose = changed.filter((file) => !(file in sources) && !importers.has(moduleOf(file)));
  const besideLoose = new Set(loose.map(folderOf));
  return tests.filter(
    (file) =>
      reached.has(moduleOf(file)) ||
      (served.has(moduleOf(file)) && (isShared || areas.has(areaOf(file)))) ||
      besideLoose.has(folderOf(file)) ||
      (changed.length > 0 && readsFiles.test(sources[file] ?? '')),
  );
};

const git = async (...options: string[]) => {
  const { stdout } = await execa('git', options);
  return stdout.split('\n').filter(Boolean);
};

/** The English texts that are new or other than in the last commit, by id. Tests speak English. */
const findChangedTexts = async (files: string[], sources: Record<string, string>) => {
  const ids = files.map(async (file) => {
    const { stdout, failed } = await execa('git', ['show', `HEAD:${file}`], { reject: false });
    const before: Texts = failed ? {} : JSON.parse(stdout);
    const now: Texts = JSON.parse(sources[file] ?? '{}');
    return Object.keys({ ...before, ...now }).filter((id) => before[id] !== now[id]);
  });
  return new Set((await Promise.all(ids)).flat());
};

/** The tests that whatever differs from the last commit can have broken. */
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
