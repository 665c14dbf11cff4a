/*
 * Checks how a pair's quantity limits and value limits narrow each other in either unit, and that
 * a price of 0 leaves the quantity limits unconverted.
 */
import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { getBaseRange, getQuoteRange } from './orderLimits';

setDependenciesForTests('http://127.0.0.1');

const symbol = pairForTests('BTC.PERP/USDT', { amount: 4 });

test('combines the limits of quantity and value', () => {
  const pair = {
    ...symbol,
    limit: { amount: { min: '0.01', max: '5' }, spending: { min: '5', max: '500' } },
  };
  const isMarket = false;
  // The quantity limits are worth 0.01 × 200 = 2 and 5 × 200 = 1000, so both value limits are
  // tighter.
  expect(getQuoteRange(pair, 200, isMarket).map(Number)).toEqual([5, 500]);
  expect(getBaseRange(pair, 200, isMarket).map(Number)).toEqual([0.025, 2.5]);
  const unknownPrice = 0;
  expect(getBaseRange(pair, unknownPrice, isMarket).map(Number)).toEqual([0.01, 5]);
});
