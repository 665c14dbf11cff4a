import { expect, test } from 'vitest';
import { problemOf } from './layers.js';

test.each([
  ['src/wallet/screens/deposit/DepositPage.tsx', '@/network/request/Network'],
  ['src/wallet/balances.ts', '@/market/tickers'],
  // Listed in `exceptions`, as both areas need each other.
  ['src/earn/products.ts', '@/bot/kinds/kinds'],
  // The order of the areas doesn't apply to tests.
  ['src/wallet/balances.test.ts', '@/spot/orders'],
  // Screens may use the views of all areas, also of later ones.
  ['src/wallet/screens/a/A.tsx', '@/market/views/pair/PairName'],
  ['src/wallet/screens/a/A.tsx', '@/onchain/views/TokenIcon'],
  ['src/wallet/screens/a/A.tsx', '../b/B'],
  ['src/app/router/pages.ts', '@/wallet/screens/deposit/DepositPage'],
  ['src/app/areas.ts', '@/wallet/area'],
  // Tests may also import files outside of src, Node modules and spare code.
  ['src/wallet/balances.test.ts', '../../sandbox/startSandbox'],
  ['src/wallet/balances.test.ts', 'node:fs'],
  ['src/wallet/balances.test.ts', './spare/balances'],
  // Spare code may import other spare code.
  ['src/wallet/spare/balances.ts', '@/market/spare/symbols'],
  // Helpers of tests, whose names end in "ForTests", may import the same as tests.
  ['src/wallet/exchangeForTests.ts', '../../sandbox/startSandbox'],
  ['src/network/request/Network.ts', 'axios'],
])('%s may import %s', (importer, source) => {
  expect(problemOf(importer, source)).toBeUndefined();
});

test.each([
  ['src/platform/device.ts', '@/network/clock', /src\/platform" is a lower layer than "src\/network/],
  ['src/network/request/Network.ts', '../../base/texts/translate', /lower layer than "src\/base/],
  ['src/component/List.tsx', '@/wallet/balances', /src\/component" is a lower layer than "data of areas/],
  ['src/wallet/balances.ts', './screens/deposit/DepositPage', /lower layer than "screens/],
  ['src/wallet/screens/a/A.tsx', '@/bot/screens/b/B', /by their route name/],
  ['src/wallet/screens/a/A.tsx', '@/app/areas', /lower layer than "src\/app/],
  ['src/wallet/balances.ts', '@/market/views/pair/PairName', /lower layer than "views/],
  ['src/market/views/pair/PairName.tsx', '../../screens/list/List', /lower layer than "screens/],
  ['src/market/tickers.ts', '@/wallet/balances', /"market" comes before "wallet"/],
  ['src/share/views/Poster.tsx', '@/wallet/balances', /"share" comes before "wallet"/],
  ['src/share/views/Poster.tsx', '@/wallet/views/Balance', /"share" comes before "wallet"/],
  ['src/wallet/balances.ts', '@/bot/area', /Only src\/app\/areas.ts/],
  ['src/wallet/balances.ts', '../../sandbox/startSandbox', /outside src/],
  ['src/wallet/balances.ts', 'node:fs', /Node modules/],
  ['src/wallet/balances.ts', 'fs', /Node modules/],
  ['src/wallet/balances.ts', './spare/balances', /Spare code/],
  ['src/wallet/balances.ts', '@/bot/screens', /lower layer than "screens/],
  // The order of the layers also applies to tests.
  ['src/network/clock.test.ts', '@/wallet/balances', /lower layer than "data/],
  ['sandbox/app/timeService.ts', '../../src/network/clock', /from the app/],
])('%s may not import %s', (importer, source, problem) => {
  expect(problemOf(importer, source)).toMatch(problem);
});

test.each([
  ['src/wallet/showReinvestSheet.ts', '@/earn/screens/ReinvestSheet', undefined],
  ['src/wallet/screens/a/A.tsx', '@/bot/screens/b/B', undefined],
  ['src/network/clock.ts', '@/bot/screens/b/B', /lower layer/],
  ['src/wallet/screens/a/A.tsx', '@/app/areas', /lower layer/],
])(
  'import() may load views and screens of any area, but nothing else above: %s, %s',
  (importer, source, problem) => {
    expect(problemOf(importer, source, true) ?? '').toMatch(problem ?? /^$/);
  },
);
