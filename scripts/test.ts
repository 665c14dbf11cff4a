import { open } from 'node:fs/promises';
import { glob } from 'tinyglobby';
import { type Check, command, format, lint, runAll, tests, types } from './checks';
import { ensureChromium } from './chromium';
import { generateTexts } from './texts';

// Everything that must hold before a change lands. The last line counts the whole run.

const texts: Check = async () => {
  const { problems } = await generateTexts();
  console.log(problems.length ? `\n✗ texts\n${problems.join('\n')}\n` : '✓ texts');
  return { passed: Number(!problems.length), failed: Number(problems.length > 0) };
};

const unused = command('unused code', 'Delete what nobody uses.', ['knip', '--no-config-hints']);

const webBuild = command('web build', 'The app does not build for browsers.', [
  'expo',
  'export',
  '-p',
  'web',
  '--output-dir',
  'dist/web',
]);

const androidBundle = command('Android bundle', 'The app does not build for phones.', [
  'npm',
  'run',
  'bundle:android',
]);

/** Phones start fast because they get bytecode, not text. */
const bytecode: Check = async () => {
  const [bundle] = await glob('dist/android/_expo/static/js/android/*.hbc');
  const file = bundle ? await open(bundle) : undefined;
  const start = await file?.read(Buffer.alloc(8), 0, 8, 0);
  await file?.close();
  const isBytecode = start?.buffer.toString('hex') === 'c61fbc03c103191f';
  console.log(isBytecode ? '✓ bytecode' : '\n✗ bytecode: the Android bundle is not what Hermes runs\n');
  return { passed: Number(isBytecode), failed: Number(!isBytecode) };
};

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

await ensureChromium();
const first = await texts();
const rest = await runAll(
  types,
  lint,
  format,
  unused,
  tests('tests', ['--project', 'logic', '--project', 'views', '--passWithNoTests']),
  inTurn(webBuild, tests('journeys in Chromium', ['--project', 'journeys'])),
  inTurn(androidBundle, bytecode),
);
const [passed, failed] = [first.passed + rest.passed, first.failed + rest.failed];
console.log(`\n${passed} passed, ${failed} failed`);
process.exitCode = failed ? 1 : 0;
