/*
 * Checks how a funding rate becomes an annual arbitrage rate with its spot pair, and how such
 * rates are sorted. The table runs `toArbitrageRate` on USDT-margined and coin-margined
 * perpetuals, while the last test hands made-up rates to `sortArbitrageRates`.
 */
import { expect, test } from 'vitest';
import { SortMethod } from '@/market/selection/sorting';
import { AnnualizedType, sortArbitrageRates, toArbitrageRate } from './arbitrageRates';

const { enumAnnualized7Day, enumAnnualized30Day } = AnnualizedType;
const rate = {
  funding_rate: 0.0001,
  next_funding_time: 0,
  average_7days: 0.0002,
  average_30days: undefined,
  average_180days: undefined,
};
const bitcoin = { ...rate, base: 'BTC.PERP', quote: 'USDT' };

test.each([
  // 0.0002 × 3 fundings a day × 365 days.
  ['of the last 7 days', bitcoin, enumAnnualized7Day, false, 0.219, 'BTC/USDT'],
  ['without an average', bitcoin, enumAnnualized30Day, false, undefined, 'BTC/USDT'],
  // The servers name these perpetuals in USD, but the spot pair is in USDT.
  [
    'of a coin-margined perpetual',
    { ...rate, base: 'BTC.CMSWAP', quote: 'USD' },
    enumAnnualized7Day,
    true,
    0.219,
    'BTC/USDT',
  ],
])('calculates the annual rate %s', (_, fundingRate, period, isCoinMargined, annualized, spotPair) => {
  const arbitrageRate = toArbitrageRate(fundingRate, period, isCoinMargined);
  expect(`${arbitrageRate.spot.base}/${arbitrageRate.spot.quote}`).toBe(spotPair);
  // Compares texts rounded to six decimals, since a product of binary fractions needn't be exactly
  // 0.219. Without an average, both sides are undefined.
  expect(arbitrageRate.annualized?.toFixed(6)).toBe(annualized?.toFixed(6));
});

test('unknown rates come last in both directions', () => {
  const spot = { base: '', quote: '' };
  // The index becomes the symbol: '0' is unknown, '1' is 0.1 and '2' is 0.3. Only the two known
  // rates may swap places below.
  const rates = [undefined, 0.1, 0.3].map((annualized, i) => ({
    symbol: String(i),
    spot,
    next: 0,
    annualized,
  }));
  const order = (method: SortMethod) => sortArbitrageRates(rates, method).map(({ symbol }) => symbol);
  expect([order(SortMethod.desc), order(SortMethod.asc)]).toEqual([
    ['2', '1', '0'],
    ['1', '2', '0'],
  ]);
});
