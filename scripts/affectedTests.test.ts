/*
 * Checks which tests `findAffected` selects, using small maps from path to source text in place of
 * real files. The cases cover changed files, sandbox services and changed texts. Results are
 * compared as arrays, so expected tests stand in the order of the keys in the map.
 */
import { expect, test } from 'vitest';
import { findAffected } from './affectedTests';

/**
 * The imports form a chain: `price`, `Row`, `Later`, `Page`, then the page's test through a lazy
 * import. They also cover an import over several lines, a re-export, and a `.web` file imported
 * without its suffix.
 */
const sources = {
  'src/a/price.ts': 'export const price = 1;',
  'src/a/price.test.ts': "import { price } from './price';",
  'src/a/Row.tsx':
    "import type { Later } from '@/a/Later';\nimport {\n  price,\n} from '@/a/price';\nst('row_title');",
  'src/a/Later.tsx': "export { Row } from './Row';",
  'src/a/page.test.tsx': "const page = () => import('@/a/Page');",
  'src/a/Page.web.tsx': "import { Row } from './Later'; st(`row_${kind}`);",
  'src/a/row.test.tsx': "import { Row } from './Row';",
  'src/b/colour.test.ts': "import colours from '@/b/colours.json';",
  // Reads source files, so every change affects it.
  'src/b/all.test.ts': "const names = readdirSync('src');",
  'lint/rule.test.ts': "import { reportedLines } from './reportedLines';",
};

test.each<[changed: string, tests: string[]]>([
  [
    'src/a/price.ts',
    ['src/a/price.test.ts', 'src/a/page.test.tsx', 'src/a/row.test.tsx', 'src/b/all.test.ts'],
  ],
  // `Row` only imports a type of this file, so its test isn't affected.
  ['src/a/Later.tsx', ['src/a/page.test.tsx', 'src/b/all.test.ts']],
  ['src/a/Page.web.tsx', ['src/a/page.test.tsx', 'src/b/all.test.ts']],
  ['src/a/row.test.tsx', ['src/a/row.test.tsx', 'src/b/all.test.ts']],
  ['src/b/colours.json', ['src/b/colour.test.ts', 'src/b/all.test.ts']],
  // Isn't imported anywhere, so it affects the tests in its folder.
  ['lint/rule.js', ['src/b/all.test.ts', 'lint/rule.test.ts']],
  // Runs before each test.
  ['scripts/vitest/setup.ts', Object.keys(sources).filter((file) => file.includes('.test.'))],
])('a change of %s affects these tests', (changed, tests) => {
  expect(findAffected(sources, [changed])).toEqual(tests);
});

test('a service and its contract affect the tests of their own area, shared sandbox code affects all', () => {
  // Both tests import only the start module, which leads to every service. Following imports alone
  // would therefore select both for any service.
  const served = {
    'sandbox/startSandbox.ts': "import './a/service';\nimport './contracts/a';\nimport './core/clock';",
    'sandbox/a/service.ts': "import '../core/clock';",
    'sandbox/contracts/a.ts': '',
    'sandbox/core/clock.ts': '',
    'src/a/page.test.tsx': "import '../../sandbox/startSandbox';",
    'src/b/page.test.tsx': "import '../../sandbox/startSandbox';",
  };
  const both = ['src/a/page.test.tsx', 'src/b/page.test.tsx'];
  expect(findAffected(served, ['sandbox/a/service.ts'])).toEqual(['src/a/page.test.tsx']);
  expect(findAffected(served, ['sandbox/contracts/a.ts'])).toEqual(['src/a/page.test.tsx']);
  // No test lies in `src/core/`, so `core` counts as shared code.
  expect(findAffected(served, ['sandbox/core/clock.ts'])).toEqual(both);
  expect(findAffected(served, ['sandbox/startSandbox.ts'])).toEqual(both);
});

test('a text affects the tests of components that show it, also if its id is built at run time', () => {
  // No file has changed here, so `src/b/all.test.ts`, which reads sources, is not selected.
  expect(findAffected(sources, [], new Set(['row_title']))).toEqual([
    'src/a/page.test.tsx',
    'src/a/row.test.tsx',
  ]);
  // Only the template `row_${kind}` in `Page.web.tsx` can yield this id. `Row` isn't reached, so
  // its test stays out.
  expect(findAffected(sources, [], new Set(['row_long']))).toEqual(['src/a/page.test.tsx']);
});
