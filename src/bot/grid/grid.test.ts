import { expect, test } from 'vitest';
import { getPriceInterverArr } from '@/base/trade/gridLines';
import { calculateLiquidationPrice } from '@/bot/loanGrid/liquidationPrice';
import { calculateGridsMax, recommendedGridCount } from './count';
import { findPriceIndexInArr } from './levels';
import { calculateGridRequireBalance, getPerGridValume } from './volume';

// Three levels: 100, 150 and 200.
const range = { top: '200', bottom: '100', count: '3', gridType: 'arithmetic' };

test('calculates the levels of a range, and finds the nearest one to a price', () => {
  const even = getPriceInterverArr('200', '100', 3, 'arithmetic');
  expect(even.map(Number)).toEqual([100, 150, 200]);
  const growing = getPriceInterverArr('200', '100', 1000, 'geometric');
  expect(growing).toHaveLength(1000);
  expect(growing[500]?.toNumber()).toBeCloseTo(100 * 2 ** (500 / 999), 9);
  expect(growing.at(-1)?.toFixed()).toBe('200');
  expect([90, 124, 125, 150, 250].map((price) => findPriceIndexInArr(even, price))).toEqual([0, 0, 1, 1, 2]);
  for (const [top, count] of [
    ['100', 3],
    ['', 3],
    ['200', 1],
  ] as const)
    expect(() => getPriceInterverArr(top, '100', count, 'arithmetic')).toThrow('params has wrong');
});

test('distributes the investment among the orders', () => {
  // Size of each order in coins. One purchase at 100, and coins for one sale bought at 150: 1,000 / 250.
  expect(getPerGridValume(range, { base: '0', quote: '1000', price: 150 }).toFixed()).toBe('4');
  const start = { price: 150, perVolume: 4, fee: '0.001', symbol: { amount: 4, precision: 2 } };
  // 4 coins and 400 dollars, worth 1,000 dollars. Twice the fee on that value is added to each: 0.0134 coins and 2 dollars.
  expect(calculateGridRequireBalance(range, start)).toEqual({ needBase: '4.0134', needQuote: '402' });
  // Each order has 4 coins, less than this minimum.
  const limit = { amount: { min: '4.1' } };
  expect(calculateGridRequireBalance(range, { ...start, limit })).toBeUndefined();
});

test('calculates the maximum and recommended number of levels', () => {
  const spacing = { top: '200', bottom: '100', fee: '0.001', precision: 2 };
  // Each step must cover the fees of both trades, 0.2%. At 200, that is 0.4, which allows 250 arithmetic steps.
  expect(calculateGridsMax({ ...spacing, gridType: 'arithmetic' })).toBe(251);
  // Steps of 0.2% fit 346 times between 100 and 200: ln 2 ÷ ln 1.002.
  expect(calculateGridsMax({ ...spacing, gridType: 'geometric' })).toBe(347);
  const criteria = { topDisplay: 200, bottomDisplay: 100, profitRate: 0.01, takerFeeRate: 0.001 };
  // Profit of the whole range after fees, divided by 1% of 150 for each trade: (200 × 0.999 − 100 × 1.001) ÷ 1.5.
  expect(recommendedGridCount({ ...criteria, price: 150, minGrids: 2, maxGrids: 250 })).toBe('66');
  expect(recommendedGridCount({ ...criteria, price: '', minGrids: 2, maxGrids: 250 })).toBeUndefined();
});

// Long grids owe dollars, short grids owe coins.
test.each([
  // Below 100, the grid holds 8 coins: 500 / 8.
  ['long', '4', '500', { at: '62.5' }],
  // Above 200, it holds 480 dollars for the purchase at 100, and 960 from the sale at 200: 1,440 / 4.
  ['short', '4.8', '4', { at: '360' }],
  // Between the levels, it holds 4 coins and 400 dollars.
  ['long', '4', '900', { at: '125' }],
  ['long', '4', '0', 'never'],
])(
  'a %s grid with orders of %s and a debt of %s is liquidated at %j',
  (trend, perVolume, borrowed, price) => {
    expect(calculateLiquidationPrice(range, { price: 150, perVolume, borrowed, trend })).toEqual(price);
  },
);
