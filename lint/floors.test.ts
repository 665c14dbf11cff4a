/*
 * Calls `problemOf` directly with made-up paths, so neither the linter nor files on disk are
 * needed. Importers are written from the project's root, as the rule itself passes them. Three
 * tables cover plain imports that pass, plain imports that are refused, and `import()`.
 */
import { expect, test } from 'vitest';
import { problemOf } from './floors.js';

// Equal floors pass: `balances.ts` and `@/market/tickers` are both on floor 4, whatever their
// areas. `../b/B` resolves to `src/wallet/screens/b/B`, which stays in the area `wallet`. A
// package such as `axios` has no target, so no floor is compared.
test.each([
  ['src/wallet/screens/deposit/DepositPage.tsx', '@/network/request/Network'],
  ['src/wallet/balances.ts', '@/market/tickers'],
  ['src/wallet/screens/a/A.tsx', '@/market/views/pair/PairName'],
  ['src/wallet/screens/a/A.tsx', '../b/B'],
  ['src/app/router/pages.ts', '@/wallet/screens/deposit/DepositPage'],
  ['src/app/areas.ts', '@/wallet/area'],
  ['src/wallet/balances.test.ts', '../../sandbox/startSandbox'],
  ['src/wallet/balances.test.ts', 'node:fs'],
  ['src/wallet/balances.test.ts', './spare/balances'],
  ['src/wallet/spare/balances.ts', '@/market/spare/symbols'],
  ['src/wallet/exchangeForTests.ts', '../../sandbox/startSandbox'],
  ['src/network/request/Network.ts', 'axios'],
])('%s may import %s', (importer, source) => {
  expect(problemOf(importer, source)).toBeUndefined();
});

// The pattern shows which check answered, as the first one that applies wins. `./spare/balances`
// and `@/bot/area` share floor 4 with their importer, so only their own checks can refuse them.
// Tests are spared some checks but not the floors: `clock.test.ts` on 1 can't reach `balances` on
// 4.
test.each([
  ['src/platform/device.ts', '@/network/clock', /src\/platform stands below src\/network/],
  ['src/network/request/Network.ts', '../../base/texts/translate', /stands below src\/base/],
  ['src/component/List.tsx', '@/wallet/balances', /shared views stands below data of the areas/],
  ['src/wallet/balances.ts', './screens/deposit/DepositPage', /stands below screens/],
  ['src/wallet/screens/a/A.tsx', '@/bot/screens/b/B', /opened by route name/],
  ['src/wallet/screens/a/A.tsx', '@/app/areas', /stands below src\/app/],
  ['src/wallet/balances.ts', '@/market/views/pair/PairName', /stands below views/],
  ['src/market/views/pair/PairName.tsx', '../../screens/list/List', /stands below screens/],
  ['src/wallet/balances.ts', '@/bot/area', /areas.ts only/],
  ['src/wallet/balances.ts', '../../sandbox/startSandbox', /outside src/],
  ['src/wallet/balances.ts', 'node:fs', /no Node/],
  ['src/wallet/balances.ts', 'fs', /no Node/],
  ['src/wallet/balances.ts', './spare/balances', /needed now/],
  ['src/wallet/balances.ts', '@/bot/screens', /stands below screens/],
  ['src/network/clock.test.ts', '@/wallet/balances', /stands below data/],
  ['sandbox/app/timeService.ts', '../../src/network/clock', /nothing of the app/],
])('%s may not import %s', (importer, source, problem) => {
  expect(problemOf(importer, source)).toMatch(problem);
});

// The exemption needs an importer on floor 4 or higher, which `network` on 1 is not, and a target
// on 5 or 6, which `app` on 7 is not.
test.each([
  ['src/wallet/showReinvestSheet.ts', '@/earn/screens/ReinvestSheet', undefined],
  ['src/wallet/screens/a/A.tsx', '@/bot/screens/b/B', undefined],
  ['src/network/clock.ts', '@/bot/screens/b/B', /stands below/],
  ['src/wallet/screens/a/A.tsx', '@/app/areas', /stands below/],
])(
  'import() opens views and screens of any area, and nothing else above: %s, %s',
  (importer, source, problem) => {
    // `toMatch` needs a string, so no problem becomes '' and `/^$/` then refuses any message.
    expect(problemOf(importer, source, true) ?? '').toMatch(problem ?? /^$/);
  },
);
