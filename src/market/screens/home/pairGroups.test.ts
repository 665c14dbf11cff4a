import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { moveMaintainedSymbolsToEnd, pairsOfTags } from './pairGroups';

const pair = (base: string, ...tags: string[]) => pairForTests(`${base}/USDT`, { tags });
const [a, b, c, d] = [pair('A', 'new'), pair('B', 'ai', 'new'), pair('C', 'ai'), pair('D')];

test('each pair of some tags stands where the first of its tags has put it', () => {
  expect(pairsOfTags([a, b, c, d], ['ai', 'new'])).toEqual([b, c, a]);
});

test('what is under maintenance comes last, and all else stays in its order', () => {
  expect(moveMaintainedSymbolsToEnd([a, b, c, d], new Set(['A/USDT', 'C/USDT']))).toEqual([b, d, a, c]);
});
