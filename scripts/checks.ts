import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { execa } from 'execa';
import { glob } from 'tinyglobby';
import { environmentSecret } from '../sandbox/core/demoAccount';
import { generateTexts } from './texts';

interface Outcome {
  passed: number;
  failed: number;
  /** What failed, by name. */
  wrong: string[];
}

/** Runs one check and tells how it went: one line when it passed, its whole output when it failed. */
export type Check = () => Promise<Outcome>;

const runCommand = async (name: string, mend: string, [program = '', ...options]: string[]) => {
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
  console.log(failed ? `\n✗ ${title}\n${all}\n→ ${mend}\n` : `✓ ${title}`);
  return !failed;
};

/** A command that passes or fails as a whole. */
export const command =
  (name: string, mend: string, words: string[]): Check =>
  async () => {
    const isFine = await runCommand(name, mend, words);
    return { passed: Number(isFine), failed: Number(!isFine), wrong: isFine ? [] : [name] };
  };

/** A check of our own, which finds a problem or nothing. */
export const inspect =
  (name: string, findProblem: () => Promise<string | undefined>): Check =>
  async () => {
    const problem = await findProblem().catch(String);
    console.log(problem ? `\n✗ ${name}\n${problem}\n` : `✓ ${name}`);
    return { passed: Number(!problem), failed: Number(Boolean(problem)), wrong: problem ? [name] : [] };
  };

/** What Vitest writes of a run. */
interface Report {
  numPassedTests: number;
  numFailedTests: number;
  testResults: { name: string; status: string; assertionResults: { fullName: string; status: string }[] }[];
}

const runTests = async (name: string, options: string[]) => {
  const folder = await mkdtemp(path.join(tmpdir(), 'tests-'));
  const file = path.join(folder, 'result.json');
  const reporters = ['--reporter=default', '--reporter=json', `--outputFile.json=${file}`];
  const mend = 'Read the first failure above; `npx vitest FILE` runs one file again at each change.';
  const isFine = await runCommand(name, mend, ['vitest', 'run', ...reporters, ...options]);
  const report: Report | undefined = await readFile(file, 'utf8').then(JSON.parse, () => undefined);
  await rm(folder, { recursive: true });
  const { numPassedTests: passed = 0, numFailedTests: failed = 0, testResults = [] } = report ?? {};
  return {
    passed,
    failed: isFine ? failed : Math.max(failed, 1),
    failures: testResults.filter(({ status }) => status === 'failed'),
  };
};

/** More failures than this are no matter of a busy machine. */
const mostUnsteady = 5;

/**
 * Tests, each of which counts: those of `only` these files, or all. A few that fail while the whole machine is busy run once
 * more by themselves: those that pass then are named as unsteady, for somebody to mend.
 */
export const tests =
  (name: string, options: string[], only: string[] = []): Check =>
  async () => {
    const { passed, failed, failures } = await runTests(name, [...options, ...only]);
    const named = failures.flatMap((file) =>
      file.assertionResults.filter(({ status }) => status === 'failed').map(({ fullName }) => fullName),
    );
    // A file that doesn't load has no tests to name.
    const isNamed = named.length > 0 && named.length === failed;
    const outcome = { passed, failed, wrong: isNamed || failed === 0 ? named : [...named, name] };
    if (!isNamed || failed > mostUnsteady) return outcome;
    const files = failures.map((file) => file.name);
    const again = await runTests(`${name}, once more`, [...options, '--maxWorkers=1', ...files]);
    if (again.failed) return outcome;
    console.log(['! Unsteady, passed only by themselves:', ...named].join('\n  '));
    return { passed: passed + failed, failed: 0, wrong: [] };
  };

export const sumOf = (outcomes: Outcome[]): Outcome => ({
  passed: outcomes.reduce((sum, { passed }) => sum + passed, 0),
  failed: outcomes.reduce((sum, { failed }) => sum + failed, 0),
  wrong: outcomes.flatMap(({ wrong }) => wrong),
});

/** Runs checks side by side and adds up how they went. */
export const runAll = async (...checks: Check[]): Promise<Outcome> =>
  sumOf(await Promise.all(checks.map((check) => check())));

/** Comes first: types, tests and builds read what it writes. */
export const texts = inspect('texts', async () => (await generateTexts()).problems.join('\n'));
export const types = command('types', 'Wrong text ids and missing values show here too.', [
  'tsc',
  '--noEmit',
]);
export const lint = command('lint', 'Each message says what to change.', ['oxlint']);

/** Two such names in one folder are one file on most Macs: an import then finds the wrong one. */
export const names = inspect('file names', async () => {
  const files = await glob('{src,sandbox,scripts,bench,gallery,phone,e2e}/**/*.{ts,tsx}');
  const known = new Map<string, string>();
  const clashes: string[] = [];
  for (const file of files) {
    const name = file.replace(/(\.web)?\.tsx?$/, '');
    const other = known.get(name.toLowerCase());
    if (other && other !== name) clashes.push(`${other} and ${name} differ in case alone: rename one.`);
    known.set(name.toLowerCase(), name);
  }
  return clashes.join('\n');
});

/** Code that nobody imports, and code that lives by tests and the gallery alone. */
export const unused = command('unused code', 'Delete what nobody uses.', ['knip', '--no-config-hints']);
export const unreached = command(
  'code that no page reaches',
  'Delete it, or use it where it belongs; what has to stay is a spare part: see docs/architecture.md.',
  ['knip', '--production', '--no-config-hints'],
);
export const format = command('format', 'Run `npx oxfmt`.', ['oxfmt', '--check']);
