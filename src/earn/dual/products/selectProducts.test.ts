import { beforeEach, expect, test, vi } from 'vitest';
import { normalizeData } from '@/earn/spare/selectProducts';
import { hour } from '@/network/clock/spans';
import { getRemainingDays } from './annualized';
import { start } from './productForTests';
import { filterFixPriceProducts, filterTakeProfiteProducts } from './selectProducts';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

/** `hours`: remaining time. `rate`: yearly rate in percent. */
const products = [
  { product_id: 'p1', strike: 100, hours: 20, rate: 12 },
  { product_id: 'p2', strike: 100, hours: 48, rate: 15 },
  { product_id: 'p3', strike: 100, hours: 72, rate: 11 },
  { product_id: 'p4', strike: 100, hours: 96, rate: 30 },
  { product_id: 'p5', strike: 105, hours: 20, rate: 14 },
  { product_id: 'p6', strike: 105, hours: 48, rate: 9 },
  { product_id: 'p7', strike: 105, hours: 72, rate: 20 },
  { product_id: 'p8', strike: 110, hours: 24, rate: 25 },
  { product_id: 'p9', strike: 95, hours: 0.5, rate: 40 },
  { product_id: 'p10', strike: 95, hours: 48, rate: 18 },
  { product_id: 'p11', strike: 90, hours: 24, rate: 22 },
  { product_id: 'p12', strike: 100, hours: 7 * 24 + 1, rate: 50 },
].map(({ product_id, strike, hours, rate }) => ({
  product_id,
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
  const minRate = 10;
  const maxDays = 7;
  // Three products with the nearest strike, 100 (p1, p2, p3), one with the next higher strike (p5), and one with a lower strike
  // (p10, as p9 ends too soon). They are sorted by end, then by rate.
  expect(namesOf(takeProfit(products, minRate, 100, maxDays))).toEqual(['p5 p1 p10 p2 p3', 'p1']);
  // Without lower strikes, a second one with the higher strike (p7).
  const above = products.filter(({ strike }) => Number(strike) >= 100);
  expect(namesOf(takeProfit(above, '10', '100', '7'))).toEqual(['p5 p1 p2 p7 p3', 'p1']);
  expect(namesOf(buyDip(products, minRate, 100))).toEqual(['p5 p1 p10 p2 p3', 'p1']);
  // No strike reaches a selling price of 112.
  expect(namesOf(takeProfit(products, minRate, 112, maxDays))[1]).toBeUndefined();
  // Nothing is shown if the rate, the price, the term of a sale, or the list is missing. The number 0 counts as missing.
  expect(takeProfit(products, minRate, 100, 0)).toEqual([]);
  expect(buyDip(products, 0, 100)).toEqual([]);
  expect(buyDip(undefined, minRate, 100)).toEqual([]);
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
