import { open } from 'node:fs/promises';
import { glob } from 'tinyglobby';
import {
  type Check,
  command,
  format,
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

// Everything that must hold before a change lands. The last line counts the whole run.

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

/** Phones start fast because they get bytecode, not text. */
const bytecode = inspect('bytecode', async () => {
  const [bundle] = await glob('dist/android/_expo/static/js/android/*.hbc');
  const file = bundle ? await open(bundle) : undefined;
  const start = await file?.read(Buffer.alloc(8), 0, 8, 0);
  await file?.close();
  const isBytecode = start?.buffer.toString('hex') === 'c61fbc03c103191f';
  return isBytecode ? undefined : 'The Android bundle is not what Hermes runs.';
});

/** Both kinds of numbers, and servers that answer otherwise, in the engine that PHONE_ENGINE names, or in Node. */
const phones = command('phones', '`npm run phone -- STEP…` shows more: see phone/main.ts.', [
  'node',
  '--import',
  'tsx',
  'phone/main.ts',
]);

const browser = inspect('Chromium', async () => {
  await ensureChromium();
  return undefined;
});

/** Runs checks one after the other, up to the first that fails. */
const inTurn =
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

const builds: Check = () => runAll(inTurn(browser, webBuild), inTurn(androidBundle, bytecode));

// Tests wait for things to happen: the builds, which take the whole machine, never run beside them.
const outcomes = [
  await texts(),
  await runAll(types, lint, format, names, unused, unreached),
  await tests('tests', ['--project', 'logic', '--project', 'views'])(),
  await inTurn(builds, tests('journeys in Chromium', ['--project', 'journeys']))(),
  await phones(),
];
const { passed, failed, wrong } = sumOf(outcomes);
console.log([`\n${passed} passed, ${failed} failed`, ...wrong].join('\n  '));
process.exitCode = failed ? 1 : 0;
