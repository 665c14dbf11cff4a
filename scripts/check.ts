import { format, lint, runAll, tests, types } from './checks';
import { generateTexts } from './texts';

// The quick form of `npm test` for daily work: types, lint, format, and the tests that a change can have broken.

const { problems } = await generateTexts();
if (problems.length) console.error(problems.join('\n'));
const { failed } = await runAll(
  types,
  lint,
  format,
  tests('tests of changed files', [
    '--project',
    'logic',
    '--project',
    'views',
    '--changed',
    '--passWithNoTests',
  ]),
);
process.exitCode = failed || problems.length ? 1 : 0;
