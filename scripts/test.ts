import { open } from 'node:fs/promises';
import { glob } from 'tinyglobby';
import { type Check, command, format, inspect, lint, runAll, tests, texts, types } from './checks';
import { ensureChromium } from './chromium';
import { findMissingCode } from './findMissingCode';

// Everything that must hold before a change lands. The last line counts the whole run.

const unused = command('unused code', 'Delete what nobody uses.', ['knip', '--no-config-hints']);

const webBuild = command('web build', 'The app does not build for browsers.', [
  'expo',
  'export',
  '-p',
  'web',
  '--output-dir',
  'dist/web',
]);

const missingCode = inspect('each page brings its code', findMissingCode);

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

const browser = inspect('Chromium', async () => {
  await ensureChromium();
  return undefined;
});

const inTurn =
  (...checks: Check[]): Check =>
  async () => {
    const sum = { passed: 0, failed: 0 };
    for (const check of checks) {
      const { passed, failed } = await check();
      sum.passed += passed;
      sum.failed += failed;
      if (failed) break;
    }
    return sum;
  };

const first = await texts();
const rest = await runAll(
  types,
  lint,
  format,
  unused,
  tests('tests', ['--project', 'logic', '--project', 'views']),
  inTurn(
    () => runAll(browser, webBuild),
    missingCode,
    tests('journeys in Chromium', ['--project', 'journeys']),
  ),
  inTurn(androidBundle, bytecode),
);
const [passed, failed] = [first.passed + rest.passed, first.failed + rest.failed];
console.log(`\n${passed} passed, ${failed} failed`);
process.exitCode = failed ? 1 : 0;
