import { expect, test } from 'vitest';
import { SortMethod } from '@/market/selection/sorting';
import { syncServerTime } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { checkAnswer, shuffle } from './exam';
import { matchesCoins, matchesPrice, readSearch } from './findProducts';
import { matchesFilter, noFilter, distinctTermsOf } from './productFilter';
import { start } from './productForTests';
import { sortProducts } from './sortProducts';

const productOf = (strike: string, days: number, annualizedValue = '0.1') => ({
  strike,
  // Products that end at midnight count as ending the day before.
  expire_time: start + days * day + 1,
  annualizedValue,
});

test('filter limits are inclusive, and 0 is a limit', () => {
  syncServerTime(start);
  const products = [productOf('90', 1, '0.5'), productOf('100', 1, '0.05'), productOf('110', 7, '0.2')];
  const strikesWithin = (filter: Partial<typeof noFilter>) =>
    products
      .filter((product) => matchesFilter(product, { ...noFilter, ...filter }))
      .map(({ strike }) => strike);
  expect(strikesWithin({})).toEqual(['90', '100', '110']);
  expect(strikesWithin({ min: '100' })).toEqual(['100', '110']);
  expect(strikesWithin({ min: '90', max: '100' })).toEqual(['90', '100']);
  expect(strikesWithin({ max: '0' })).toEqual([]);
  // `excluded` contains terms in days, `rate` is the minimum in percent.
  expect(strikesWithin({ excluded: [1] })).toEqual(['110']);
  expect(strikesWithin({ rate: 20 })).toEqual(['90', '110']);
  expect(distinctTermsOf(products)).toEqual([1, 7]);
});

// Expected: strike price and term in days of each product.
test.each([
  ['price', SortMethod.desc, ['110 1', '100 7', '90 7']],
  // Products with the same end are always sorted by ascending strike price.
  ['date', SortMethod.asc, ['110 1', '90 7', '100 7']],
  ['date', SortMethod.desc, ['90 7', '100 7', '110 1']],
  ['annualized', SortMethod.desc, ['90 7', '110 1', '100 7']],
] as const)('sorts products by %s, %s', (key, method, expected) => {
  const products = [productOf('100', 7, '0.05'), productOf('110', 1, '0.2'), productOf('90', 7, '0.5')];
  const sorted = sortProducts(products, { key, method });
  expect(
    sorted.map(({ strike, expire_time }) => `${strike} ${Math.floor((expire_time - start) / day)}`),
  ).toEqual(expected);
});

test('a search contains coins and a target price', () => {
  expect(readSearch(' btc 90,000 ')).toEqual({ coins: ['BTC'], price: 90_000 });
  expect(readSearch('eth/btc')).toEqual({ coins: ['ETH', 'BTC'], price: undefined });
  const pair = { base: 'ETH', quote: 'BTC', currency: 'BTC' };
  // The beginning of a coin's name is enough, and a search without coins matches all pairs.
  expect([['ETH', 'BTC'], ['BT'], ['SOL'], []].map((coins) => matchesCoins(pair, coins))).toEqual([
    true,
    true,
    false,
    true,
  ]);
  // Strikes match up to 5% away from the price.
  expect(['95', '105', '94', '106'].map((strike) => matchesPrice({ strike }, 100))).toEqual([
    true,
    true,
    false,
    false,
  ]);
});

test('a quiz is passed if all questions are answered correctly', () => {
  const questions = [
    { qIndex: 0, correct: 1 },
    { qIndex: 1, correct: 0 },
    { qIndex: 2, correct: 2 },
  ];
  // The text contains the given answers.
  expect(checkAnswer({ 0: 1, 1: 0, 2: 2 }, questions)).toEqual([true, '102']);
  expect(checkAnswer({ 0: 0, 1: 0, 2: 2 }, questions)).toEqual([false, '002']);
  expect(checkAnswer({ 0: 1, 1: 0 }, questions)).toEqual([false, '10']);
  const list = [1, 2, 3, 4, 5];
  expect(shuffle(list).toSorted()).toEqual(list);
});
