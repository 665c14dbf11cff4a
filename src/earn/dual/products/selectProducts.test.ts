import { beforeEach, expect, test, vi } from 'vitest';
import { normalizeData } from '@/earn/spare/selectProducts';
import { hour } from '@/network/clock/spans';
import { getRemainingDays } from './annualized';
import { start } from './productForTests';
import { filterFixPriceProducts, filterTakeProfiteProducts } from './selectProducts';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

// Strike price, remaining hours, yearly rate in percent.
const products = [
  [100, 20, 12],
  [100, 48, 15],
  [100, 72, 11],
  [100, 96, 30],
  [105, 20, 14],
  [105, 48, 9],
  [105, 72, 20],
  [110, 24, 25],
  [95, 0.5, 40],
  [95, 48, 18],
  [90, 24, 22],
  [100, 7 * 24 + 1, 50],
].map(([strike, hours = 0, rate = 0], index) => ({
  product_id: `p${index + 1}`,
  strike: String(strike),
  expire_time: start + hours * hour,
  annualizedRate: String(rate / 100),
}));
const namesOf = ([displayedProducts, proposedId]: [{ product_id: string }[]?, string?]) => [
  displayedProducts?.map(({ product_id }) => product_id).join(' '),
  proposedId,
];

test('shows up to five products around a price, and proposes the nearest strike that is not worse than the price', () => {
  const [takeProfit, buyDip] = [filterTakeProfiteProducts, filterFixPriceProducts];
  // Arguments: minimum yearly rate in percent, price, and longest term in days.
  // The first three to end with the nearest strike (100), one with the next higher one, and one with a lower one: p10, as p9
  // ends too soon. They are sorted by end, then by rate.
  expect(namesOf(takeProfit(products, 10, 100, 7))).toEqual(['p5 p1 p10 p2 p3', 'p1']);
  // Without lower strikes, a second one with the higher strike (p7).
  const above = products.filter(({ strike }) => Number(strike) >= 100);
  expect(namesOf(takeProfit(above, '10', '100', '7'))).toEqual(['p5 p1 p2 p7 p3', 'p1']);
  expect(namesOf(buyDip(products, 10, 100))).toEqual(['p5 p1 p10 p2 p3', 'p1']);
  // No strike reaches a selling price of 112.
  expect(namesOf(takeProfit(products, 10, 112, 7))[1]).toBeUndefined();
  // Nothing is shown if the rate, the price, the term of a sale, or the list is missing. The number 0 counts as missing.
  expect([takeProfit(products, 10, 100, 0), buyDip(products, 0, 100), buyDip(undefined, 10, 100)]).toEqual([
    [],
    [],
    [],
  ]);
  // The text "0" is a valid rate.
  expect(buyDip([], '0', 100, 0)).toEqual([[], undefined]);
});

test('returns the ranges of strikes, terms and rates in a list', () => {
  // Lowest and highest strike price, longest and shortest term in days (96 hours reach the fifth day), highest and lowest rate.
  expect(normalizeData(products.slice(0, 5))).toEqual([100, 105, 5, 1, 0.3, 0.11]);
  expect(normalizeData([])).toEqual(Array(6).fill(undefined));
});

test('remaining days are calendar days, and midnight belongs to the day before', () => {
  const midnight = new Date(2026, 0, 2).getTime();
  vi.setSystemTime(new Date(2026, 0, 1, 23));
  expect([midnight, midnight + 1, midnight + 9 * hour, midnight + 25 * hour].map(getRemainingDays)).toEqual([
    0, 1, 1, 2,
  ]);
});
