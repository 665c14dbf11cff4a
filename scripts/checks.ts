import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { execa } from 'execa';
import { glob } from 'tinyglobby';
import { environmentSecret } from '../sandbox/core/demoAccount';
import { missingInGallery } from './missingInGallery';
import { readSources } from './modules';
import { generateTexts } from './texts';

interface Outcome {
  passed: number;
  failed: number;
  /** Names of the failed checks and tests. */
  failures: string[];
}

/** Prints one line if it passes, and its whole output if it fails. */
export type Check = () => Promise<Outcome>;

const runCommand = async (name: string, advice: string, [program = '', ...options]: string[]) => {
  const start = performance.now();
  const { failed, all } = await execa(program, options, {
    all: true,
    reject: false,
    preferLocal: true,
    env: {
      EXPO_PUBLIC_ENVIRONMENT_SECRET: environmentSecret,
      EXPO_NO_TELEMETRY: '1',
      EXPO_OFFLINE: '1',
      FORCE_COLOR: '1',
    },
  });
  const title = `${name} (${((performance.now() - start) / 1000).toFixed(1)} s)`;
  console.log(failed ? `\n✗ ${title}\n${all}\n→ ${advice}\n` : `✓ ${title}`);
  return !failed;
};

/** A check that runs a program. `words` are its name and arguments. Counts as one, however many problems it finds. */
export const command =
  (name: string, advice: string, words: string[]): Check =>
  async () => {
    const isFine = await runCommand(name, advice, words);
    return { passed: Number(isFine), failed: Number(!isFine), failures: isFine ? [] : [name] };
  };

/** A check that returns its problem. Passes with undefined or an empty text. */
export const inspect =
  (name: string, findProblem: () => Promise<string | undefined>): Check =>
  async () => {
    const problem = await findProblem().catch(String);
    console.log(problem ? `\n✗ ${name}\n${problem}\n` : `✓ ${name}`);
    return { passed: Number(!problem), failed: Number(Boolean(problem)), failures: problem ? [name] : [] };
  };

/** Part of Vitest's JSON report. */
interface Report {
  numPassedTests: number;
  numFailedTests: number;
  testResults: { name: string; status: string; assertionResults: { fullName: string; status: string }[] }[];
}

const runTests = async (name: string, options: string[]) => {
  const folder = await mkdtemp(path.join(tmpdir(), 'tests-'));
  const file = path.join(folder, 'result.json');
  const reporters = ['--reporter=default', '--reporter=json', `--outputFile.json=${file}`];
  const advice = 'Read the first failure above. `npx vitest FILE` repeats one file after each change.';
  const isFine = await runCommand(name, advice, ['vitest', 'run', ...reporters, ...options]);
  const report: Report | undefined = await readFile(file, 'utf8').then(JSON.parse, () => undefined);
  await rm(folder, { recursive: true });
  const { numPassedTests: passed = 0, numFailedTests: failed = 0, testResults = [] } = report ?? {};
  return {
    passed,
    failed: isFine ? failed : Math.max(failed, 1),
    failedFiles: testResults.filter(({ status }) => status === 'failed'),
  };
};

/** More failures than this are not caused by a busy machine. */
const maxFlaky = 5;

/**
 * Runs Vitest on the files in `only`, or on all. Up to `maxFlaky` failures run a second time, one file after the other, as a busy
 * machine can cause them. If they pass then, they are printed as flaky.
 */
export const tests =
  (name: string, options: string[], only: string[] = []): Check =>
  async () => {
    const { passed, failed, failedFiles } = await runTests(name, [...options, ...only]);
    const failedNames = failedFiles.flatMap((file) =>
      file.assertionResults.filter(({ status }) => status === 'failed').map(({ fullName }) => fullName),
    );
    // A file that doesn't load reports no tests.
    const areFailuresNamed = failedNames.length > 0 && failedNames.length === failed;
    const outcome = {
      passed,
      failed,
      failures: areFailuresNamed || failed === 0 ? failedNames : [...failedNames, name],
    };
    // Returns here if all tests have passed, too, as no failure has a name then.
    if (!areFailuresNamed || failed > maxFlaky) return outcome;
    const files = failedFiles.map((file) => file.name);
    const again = await runTests(`${name}, second run`, [...options, '--maxWorkers=1', ...files]);
    if (again.failed) return outcome;
    console.log(['! Flaky, passed only in the second run:', ...failedNames].join('\n  '));
    return { passed: passed + failed, failed: 0, failures: [] };
  };

export const sumOf = (outcomes: Outcome[]): Outcome => ({
  passed: outcomes.reduce((sum, { passed }) => sum + passed, 0),
  failed: outcomes.reduce((sum, { failed }) => sum + failed, 0),
  failures: outcomes.flatMap(({ failures }) => failures),
});

/** Runs checks in parallel. */
export const runAll = async (...checks: Check[]): Promise<Outcome> =>
  sumOf(await Promise.all(checks.map((check) => check())));

// Only checks that `check.ts` and `test.ts` list are run: add new ones there, too.

/** Generates the texts. Runs first, as types, tests and builds read the generated files. */
export const texts = inspect('texts', async () => (await generateTexts()).problems.join('\n'));
export const types = command('types', 'Wrong text ids and missing values of texts are type errors, too.', [
  'tsc',
  '--noEmit',
]);
export const lint = command('lint', 'Each message explains the change.', ['oxlint']);

/** Most Macs don't distinguish names that differ only in case. */
export const names = inspect('file names', async () => {
  const files = await glob('{src,sandbox,scripts,bench,gallery,phone,e2e}/**/*.{ts,tsx}');
  const known = new Map<string, string>();
  const clashes: string[] = [];
  for (const file of files) {
    const name = file.replace(/(\.web)?\.tsx?$/, '');
    const other = known.get(name.toLowerCase());
    if (other && other !== name) clashes.push(`${other} and ${name} differ only in case: rename one.`);
    known.set(name.toLowerCase(), name);
  }
  return clashes.join('\n');
});

export const gallery = inspect('gallery', async () => {
  const patterns = ['{src,gallery}/**/*.{ts,tsx}'];
  const sources = await readSources(process.cwd(), patterns, [
    '**/*.test.*',
    '**/*ForTests.*',
    '**/spare/**',
  ]);
  return missingInGallery(sources)
    .map((name) => `${name} is missing: show its main states in gallery/sections.`)
    .join('\n');
});

/** Code that is not imported. */
export const unused = command('unused code', 'Delete unused code.', ['knip', '--no-config-hints']);
/** Code that only tests or the gallery import. */
export const unreached = command(
  'code that no page reaches',
  'Delete it, or move code that must stay to a folder named `spare`: see docs/architecture.md.',
  ['knip', '--production', '--no-config-hints'],
);
export const format = command('format', 'Run `npx oxfmt`.', ['oxfmt', '--check']);
