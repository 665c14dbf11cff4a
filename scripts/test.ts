import { open } from 'node:fs/promises';
import { glob } from 'tinyglobby';
import {
  type Check,
  command,
  format,
  gallery,
  inspect,
  lint,
  names,
  runAll,
  sumOf,
  tests,
  texts,
  types,
  unreached,
  unused,
} from './checks';
import { ensureChromium } from './chromium';

// All checks and tests. CI runs them for each change.

const webBuild = command('web build', 'The app does not build for browsers.', [
  'npm',
  'run',
  'build:journeys',
]);

const androidBundle = command('Android bundle', 'The app does not build for phones.', [
  'npm',
  'run',
  'bundle:android',
]);

/** Phones start faster with bytecode than with source code. The file starts with the magic number of Hermes. */
const bytecode = inspect('bytecode', async () => {
  const [bundle] = await glob('dist/android/_expo/static/js/android/*.hbc');
  const file = bundle ? await open(bundle) : undefined;
  const start = await file?.read(Buffer.alloc(8), 0, 8, 0);
  await file?.close();
  const isBytecode = start?.buffer.toString('hex') === 'c61fbc03c103191f';
  return isBytecode ? undefined : 'The Android bundle is not Hermes bytecode.';
});

/** Runs in the engine at PHONE_ENGINE, or else in Node. */
const phones = command('phones', 'Each fault is printed with the command that reproduces it.', [
  'node',
  '--import',
  'tsx',
  'phone/main.ts',
]);

/** Installs the browser for the journeys if it is missing. */
const browser = inspect('Chromium', async () => {
  await ensureChromium();
  // No problem was found.
  return undefined;
});

/** Runs checks one after the other, and stops at the first that fails. */
const runInOrder =
  (...checks: Check[]): Check =>
  async () => {
    const outcomes = [];
    for (const check of checks) {
      const outcome = await check();
      outcomes.push(outcome);
      if (outcome.failed) break;
    }
    return sumOf(outcomes);
  };

const builds: Check = () => runAll(runInOrder(browser, webBuild), runInOrder(androidBundle, bytecode));

// Builds use all processors. Tests would exceed their timeouts beside them.
const outcomes = [
  // Generates the texts, which all others read.
  await texts(),
  await runAll(types, lint, format, names, gallery, unused, unreached),
  await tests('tests', ['--project', 'logic', '--project', 'views'])(),
  await runInOrder(builds, tests('journeys in Chromium', ['--project', 'journeys']))(),
  await phones(),
];
const { passed, failed, failures } = sumOf(outcomes);
console.log([`\n${passed} passed, ${failed} failed`, ...failures].join('\n  '));
process.exitCode = failed ? 1 : 0;
