/*
 * Checks how pairs are grouped by tag, how maintained pairs are reordered, and how day lines are
 * built from a mocked network response.
 */
import { firstValueFrom, from, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { dayLines } from '@/market/ticker/dayLines';
import { Network } from '@/network/request/Network';
import { moveMaintainedSymbolsToEnd, pairsOfTags } from './pairGroups';

const pair = (base: string, ...tags: string[]) => pairForTests(`${base}/USDT`, { tags });
const [a, b, c, d] = [pair('A', 'new'), pair('B', 'ai', 'new'), pair('C', 'ai'), pair('D')];

test('returns only pairs with one of the tags, in the order of the tags', () => {
  // `ai` yields B and C, then `new` yields A and B. B is kept only at its first place, which gives
  // B, C, A.
  expect(pairsOfTags([a, b, c, d], ['ai', 'new'])).toEqual([b, c, a]);
});

test('moves pairs under maintenance to the end, and keeps the order of the others', () => {
  expect(moveMaintainedSymbolsToEnd([a, b, c, d], new Set(['A/USDT', 'C/USDT']))).toEqual([b, d, a, c]);
});

test('inverts the price line of a coin-margined pair', async () => {
  // The second list holds inverse prices: 1 / 0.00002 = 50,000 and 1 / 0.000025 = 40,000, so both
  // pairs must end up with equal lines.
  const list = [
    { base: 'BTC.PERP', quote: 'USDT', prices: [50_000, 40_000] },
    { base: 'USDT.PERP', quote: 'BTC', prices: [0.00002, 0.000025] },
  ];
  vi.spyOn(Network, 'post').mockReturnValue(of({ list }));
  const pairs = [
    pairForTests('BTC.PERP/USDT'),
    pairForTests('USDT.PERP/BTC', { options: { futuresMode: GridFuturesMode.coin_m } }),
  ];
  const lines = await firstValueFrom(from(dayLines(pairs).queryFn()));
  // Rounding is needed because a division of such fractions may miss the whole number slightly.
  expect([...lines.values()].map((line) => line.map(Math.round))).toEqual([
    [50_000, 40_000],
    [50_000, 40_000],
  ]);
});
