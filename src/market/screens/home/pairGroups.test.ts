import { firstValueFrom, from, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { dayLines } from '@/market/ticker/dayLines';
import { Network } from '@/network/request/Network';
import { moveMaintainedSymbolsToEnd, pairsOfTags } from './pairGroups';

const pair = (base: string, ...tags: string[]) => pairForTests(`${base}/USDT`, { tags });
const [a, b, c, d] = [pair('A', 'new'), pair('B', 'ai', 'new'), pair('C', 'ai'), pair('D')];

test('each pair of some tags stands where the first of its tags has put it', () => {
  expect(pairsOfTags([a, b, c, d], ['ai', 'new'])).toEqual([b, c, a]);
});

test('what is under maintenance comes last, and all else stays in its order', () => {
  expect(moveMaintainedSymbolsToEnd([a, b, c, d], new Set(['A/USDT', 'C/USDT']))).toEqual([b, d, a, c]);
});

test('the day of a coin-margined pair is drawn as its price is shown', async () => {
  const list = [
    { base: 'BTC.PERP', quote: 'USDT', prices: [50_000, 40_000] },
    { base: 'USDT.PERP', quote: 'BTC', prices: [0.00002, 0.000025] },
  ];
  vi.spyOn(Network, 'post').mockReturnValue(of({ list }));
  const pairs = [
    pairForTests('BTC.PERP/USDT'),
    pairForTests('USDT.PERP/BTC', { options: { futuresMode: GridFuturesMode.coin_m } }),
  ];
  const lines = await firstValueFrom(from(dayLines(pairs).ask()));
  expect([...lines.values()].map((line) => line.map(Math.round))).toEqual([
    [50_000, 40_000],
    [50_000, 40_000],
  ]);
});
