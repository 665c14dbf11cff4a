import { expect, test } from 'vitest';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { sortByProfit } from './positionOrder';

const symbols = ['GOLD/X', 'ETH.PERP/ETH', 'A.PERP/USDC', 'B.PERP/USDT', 'C.PERP/USDT', 'D.PERP/USDT'];
const profits = ['1', '5', '900', '2', undefined, '30'];
const positions = symbols.map((symbol, i) => ({ symbol, unrealizedPnl: profits[i] }) as FuturesPosition);
/** The catalogue lacks the gold pair. */
const quoteOf = (symbol: string) => (symbol.startsWith('GOLD') ? undefined : symbol.split('/')[1]);

// Letters stand for the pairs. Positions are grouped by coin: USDT (B, C, D), ETH (E), then all other coins together (G, A).
// `unknown` keeps the original order of each group. C's profit is missing and counts as 0.
test.each([
  ['unknown', 'BCDEGA'],
  ['desc', 'DBCEAG'],
  ['asc', 'CBDEGA'],
] as const)('sorts positions by profit only within each coin: %s', (method, expected) => {
  expect(
    sortByProfit(positions, quoteOf, method)
      .map(({ symbol }) => symbol[0])
      .join(''),
  ).toBe(expected);
});
