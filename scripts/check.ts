import { affectedTests } from './affectedTests';
import {
  type Check,
  format,
  gallery,
  lint,
  names,
  runAll,
  tests,
  texts,
  types,
  unreached,
  unused,
} from './checks';

// The quick form of `npm test`: no builds, and only the tests affected by changes since the last commit. `unused` finds code that
// nothing imports, `unreached` code that only tests or the gallery import.

const affected: Check = async () => {
  const files = await affectedTests();
  const name = `affected tests: ${files.length} files`;
  if (files.length) return tests(name, ['--project', 'logic', '--project', 'views'], files)();
  console.log(`✓ ${name}`);
  return { passed: 0, failed: 0, failures: [] };
};

// Before the others, as they read the generated texts.
const first = await texts();
const rest = await runAll(types, lint, format, names, gallery, unused, unreached, affected);
process.exitCode = first.failed || rest.failed ? 1 : 0;
