/*
 * Checks the order that `sortSavings` gives to four products, of which the user holds two. The ids
 * are single digits, so a sorted list can be compared as one string.
 */
import { expect, test } from 'vitest';
import type { SortMethod } from '@/market/selection/sorting';
import { DEFAULT_SORT_METHOD, SortKey, sortSavings } from './sortSavings';

const product = (product_id: string, coin: string, twenty_four_hour_apr?: string) => ({
  product_id,
  coin,
  twenty_four_hour_apr,
  product_name: coin,
  lock_days: 0,
});
const products = [
  product('1', 'USDT', '5'),
  product('2', 'ETH', '2'),
  product('3', 'BTC', '1'),
  product('4', 'DOGE'),
];
const holding = (product_id: string, coin: string, amount: string) =>
  [product_id, { product_id, coin, amount }] as const;
const sortData = {
  tag: 'fmFlexible',
  // Worth 900 and 1200 dollars.
  holdings: new Map([holding('1', 'USDT', '900'), holding('3', 'BTC', '0.02')]),
  // ETH and DOGE need no price: without a holding they are worth 0.
  priceOf: (coin: string) => ({ BTC: '60000', USDT: '1' })[coin],
} as const;

// In the first case, 3 (1200) precedes 1 (900). Products 2 and 4 tie at 0, so the rate decides,
// and the unknown one comes last: 3124.
test.each<[string, SortKey, SortMethod, string]>([
  ['by the value of the holdings, then by rate', DEFAULT_SORT_METHOD.key, DEFAULT_SORT_METHOD.method, '3124'],
  ['by rate, unknown ones last', SortKey.yesterdayApr, 'desc', '1234'],
  ['by ascending rate, unknown ones first', SortKey.yesterdayApr, 'asc', '4321'],
  ['by the name of the coin', SortKey.coin, 'asc', '3421'],
])('sorts savings %s', (_, key, method, ids) => {
  const sorted = sortSavings(products, { key, method }, sortData);
  expect(sorted.map(({ product_id }) => product_id).join('')).toBe(ids);
});
