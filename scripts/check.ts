import { format, lint, names, runAll, tests, texts, types, unreached, unused } from './checks';

// The quick form of `npm test` for daily work: types, lint, format, unused code, and the tests that a change can have broken.

const first = await texts();
const rest = await runAll(
  types,
  lint,
  format,
  names,
  unused,
  unreached,
  tests('tests of changed files', [
    '--project',
    'logic',
    '--project',
    'views',
    '--changed',
    '--passWithNoTests',
  ]),
);
process.exitCode = first.failed || rest.failed ? 1 : 0;
