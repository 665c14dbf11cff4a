/*
 * Checks `expectedPath` without the linter; the third column is the path it should suggest.
 */
import { expect, test } from 'vitest';
import { expectedPath } from './paths.js';

// Undefined: the import needs no change.
test.each([
  ['src/wallet/screens/a/A.tsx', '../b/B', '@/wallet/screens/b/B'],
  ['src/wallet/screens/a/A.tsx', '@/wallet/screens/a/c/C', './c/C'],
  ['src/wallet/screens/a/A.tsx', './../a/B', './B'],
  ['src/wallet/screens/a/A.tsx', '@/wallet/screens/ab/B', undefined],
  ['src/wallet/screens/a/A.tsx', './B', undefined],
  ['src/wallet/screens/a/A.tsx', 'react', undefined],
  ['src/wallet/balances.test.ts', '../../sandbox/startSandbox', undefined],
  ['sandbox/app/timeService.ts', '../core/Service', undefined],
])('%s imports %s: expects %s', (importer, source, better) => {
  // For `a/A.tsx`, `./../a/B` resolves into its own folder and becomes `./B`, while `ab/B` keeps
  // `@/` because the compared folder ends in a slash.
  expect(expectedPath(importer, source)).toBe(better);
});
