import { affectedTests } from './affectedTests';
import { type Check, format, lint, names, runAll, tests, texts, types, unreached, unused } from './checks';

// The quick form of `npm test` for daily work: types, lint, format, unused code, and the tests that a change can have broken.

const testsOfChanges: Check = async () => {
  const files = await affectedTests();
  const name = `tests that a change can have broken: ${files.length} files`;
  if (files.length) return tests(name, ['--project', 'logic', '--project', 'views'], files)();
  console.log(`✓ ${name}`);
  return { passed: 0, failed: 0, wrong: [] };
};

const first = await texts();
const rest = await runAll(types, lint, format, names, unused, unreached, testsOfChanges);
process.exitCode = first.failed || rest.failed ? 1 : 0;
