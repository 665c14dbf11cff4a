/*
 * Checks that the split amounts add up to the total and that the minimum investment follows from
 * the smallest share.
 */
import { expect, test } from 'vitest';
import { minTotalInvestment, splitInvestment } from './splitInvestment';

/**
 * With equal shares, the order of the bases decides: BTC comes first and gets 10 - 3.33 - 3.33 =
 * 3.34.
 */
const thirds = ['BTC', 'ETH', 'SOL'].map((base) => ({ base, ratio: '0.333333333333' }));

// The largest share comes first. It includes the remainder from rounding the others to two decimals.
test.each([
  [
    '100',
    [
      { base: 'BTC', ratio: '0.3' },
      { base: 'SOL', ratio: '0.2' },
      { base: 'ETH', ratio: '0.5' },
    ],
    ['ETH 50', 'BTC 30', 'SOL 20'],
  ],
  ['10', thirds, ['BTC 3.34', 'ETH 3.33', 'SOL 3.33']],
  [
    '7',
    [
      { base: 'ETH', ratio: '0.9' },
      { base: 'BTC', ratio: '0' },
    ],
    ['ETH 7'],
  ],
])('splits %s among %j', (total, ratios, shares) => {
  expect(splitInvestment(total, ratios, 2).map(({ base, amount }) => `${base} ${amount}`)).toEqual(shares);
});

test('the minimum is large enough for the coin with the smallest share', () => {
  // 10 / 0.2 = 50. BTC alone would reach its minimum at 12.5.
  expect(
    minTotalInvestment('10', [
      { base: 'BTC', ratio: '0.8' },
      { base: 'ETH', ratio: '0.2' },
    ]),
  ).toBe('50');
});
