/*
 * Tests the yearly rate and the spot pair that `toFeeRate` derives from a funding rate, then the
 * order that `sortFeeRates` gives. Both work on plain objects, so nothing is rendered here.
 */
import { expect, test } from 'vitest';
import { SortMethod } from '@/market/selection/sorting';
import { AnnualizedType, sortFeeRates, toFeeRate } from './feeRates';

const { enumAnnualized7Day, enumAnnualized30Day } = AnnualizedType;
/**
 * Only the 7-day average is known: 0.0002 × 3 fundings a day × 365 days = 0.219. Asking for 30
 * days must give undefined, not 0.
 */
const rate = {
  funding_rate: 0.0001,
  next_funding_time: 0,
  average_7days: 0.0002,
  average_30days: undefined,
  average_180days: undefined,
};
const bitcoin = { ...rate, base: 'BTC.PERP', quote: 'USDT' };

test.each([
  ['of the week', bitcoin, enumAnnualized7Day, false, 0.219, 'BTC/USDT'],
  ['that nobody tells', bitcoin, enumAnnualized30Day, false, undefined, 'BTC/USDT'],
  [
    'paid in coins',
    { ...rate, base: 'BTC.CMSWAP', quote: 'USD' },
    enumAnnualized7Day,
    true,
    0.219,
    'BTC/USDT',
  ],
])('a yearly rate %s', (_, told, period, isCoinMargined, annualized, pair) => {
  const shown = toFeeRate(told, period, isCoinMargined);
  expect(`${shown.spot.base}/${shown.spot.quote}`).toBe(pair);
  expect(shown.annualized?.toFixed(6)).toBe(annualized?.toFixed(6));
});

test('rates that are not known come last, either way', () => {
  const spot = { base: '', quote: '' };
  const rates = [undefined, 0.1, 0.3].map((annualized, i) => ({
    symbol: String(i),
    spot,
    next: 0,
    annualized,
  }));
  // Returns the symbols, which are the indexes of the input, so '0' stands for the unknown rate.
  const order = (method: SortMethod) => sortFeeRates(rates, method).map(({ symbol }) => symbol);
  expect([order(SortMethod.desc), order(SortMethod.asc)]).toEqual([
    ['2', '1', '0'],
    ['1', '2', '0'],
  ]);
});
