import { format, lint, names, runAll, tests, texts, types } from './checks';

// The quick form of `npm test` for daily work: types, lint, format, and the tests that a change can have broken.

const first = await texts();
const rest = await runAll(
  types,
  lint,
  format,
  names,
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
