import { beforeEach, expect, test, vi } from 'vitest';
import { normalizeData } from '@/earn/spare/selectProducts';
import { hour } from '@/network/clock/spans';
import { getRemainingDays } from './annualized';
import { start } from './productForTests';
import { filterFixPriceProducts, filterTakeProfiteProducts } from './selectProducts';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

/** `hours`: remaining time. `rate`: yearly rate in percent. The id names strike and time, such as "100 in 20h". */
const productOf = (strike: number, hours: number, rate: number) => ({
  product_id: `${strike} in ${hours}h`,
  strike: String(strike),
  expire_time: start + hours * hour,
  annualizedRate: String(rate / 100),
});
const products = [
  productOf(100, 20, 12),
  productOf(100, 48, 15),
  productOf(100, 72, 11),
  productOf(100, 96, 30),
  productOf(105, 20, 14),
  // Below the minimum rate of 10%.
  productOf(105, 48, 9),
  productOf(105, 72, 20),
  productOf(110, 24, 25),
  // Too late: products accept investments until an hour before their end.
  productOf(95, 0.5, 40),
  productOf(95, 48, 18),
  productOf(90, 24, 22),
  // Longer than 7 days.
  productOf(100, 7 * 24 + 1, 50),
];
const minRate = 10;
const maxDays = 7;
const idsOf = ([displayedProducts, proposedId]: [{ product_id: string }[]?, string?]) => [
  displayedProducts?.map(({ product_id }) => product_id),
  proposedId,
];

// Of products with the same strike, those that end first are selected, whatever their rates. The list is sorted by end, then by rate.
test('shows three products with the nearest strike and one each with the next higher and lower strike', () => {
  const displayedIds = ['105 in 20h', '100 in 20h', '95 in 48h', '100 in 48h', '100 in 72h'];
  const selling = filterTakeProfiteProducts(products, minRate, 100, maxDays);
  expect(idsOf(selling)).toEqual([displayedIds, '100 in 20h']);
  const buying = filterFixPriceProducts(products, minRate, 100);
  expect(idsOf(buying)).toEqual([displayedIds, '100 in 20h']);
});

test('for selling, shows a second product with a higher strike if there are no lower ones', () => {
  const withoutLowerStrikes = products.filter(({ strike }) => Number(strike) >= 100);
  expect(idsOf(filterTakeProfiteProducts(withoutLowerStrikes, '10', '100', '7'))).toEqual([
    ['105 in 20h', '100 in 20h', '100 in 48h', '105 in 72h', '100 in 72h'],
    '100 in 20h',
  ]);
});

test('proposes no product for selling if all strikes are below the price', () => {
  const [, proposedId] = filterTakeProfiteProducts(products, minRate, 112, maxDays);
  expect(proposedId).toBeUndefined();
});

test('shows nothing while the rate, the term of a sale, or the list is missing', () => {
  // The number 0 stands for an empty field.
  expect(filterTakeProfiteProducts(products, minRate, 100, 0)).toEqual([]);
  expect(filterFixPriceProducts(products, 0, 100)).toEqual([]);
  expect(filterFixPriceProducts(undefined, minRate, 100)).toEqual([]);
  // The text "0" was typed by the user, so it is a valid rate.
  expect(filterFixPriceProducts([], '0', 100, 0)).toEqual([[], undefined]);
});

test('returns the ranges of strikes, terms and rates in a list', () => {
  const list = [
    productOf(100, 20, 12),
    productOf(100, 48, 15),
    productOf(100, 72, 11),
    productOf(100, 96, 30),
    productOf(105, 20, 14),
  ];
  const [lowestStrike, highestStrike] = [100, 105];
  // In days. 96 hours reach the fifth day.
  const [longestTerm, shortestTerm] = [5, 1];
  const [highestRate, lowestRate] = [0.3, 0.11];
  const ranges = [lowestStrike, highestStrike, longestTerm, shortestTerm, highestRate, lowestRate];
  expect(normalizeData(list)).toEqual(ranges);
  expect(normalizeData([])).toEqual(Array(6).fill(undefined));
});

test('remaining days are calendar days, and midnight belongs to the day before', () => {
  const midnight = new Date(2026, 0, 2).getTime();
  vi.setSystemTime(new Date(2026, 0, 1, 23));
  expect([midnight, midnight + 1, midnight + 9 * hour, midnight + 25 * hour].map(getRemainingDays)).toEqual([
    0, 1, 1, 2,
  ]);
});
