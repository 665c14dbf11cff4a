/*
 * Checks which changes between two attempts still give the same fingerprint, so that the second
 * counts as a retry of the first instead of a new order.
 */
import { expect, test } from 'vitest';
import { fingerprintOf } from '@/change/recovery/pendingRequests';
import { pairForTests, spotPairForTests as symbol } from '@/market/catalogue/pairForTests';
import { dedupeKeyOf, type SpotChoice } from './orderChecks';

const order: SpotChoice = {
  symbol,
  side: 'BUY',
  orderType: 'LIMIT',
  amount: '0.1',
  price: '60000',
  isPriceSuggested: true,
};

// Each case has the changes of `order` for the first attempt, and the further ones for the second.
test.each<[string, Partial<SpotChoice>, Partial<SpotChoice>, boolean]>([
  ['true for another price that the form took from the market', {}, { price: '60500' }, true],
  ['true for changed data of the pair', {}, { symbol: { ...symbol, precision: 5 } }, true],
  ['true for the same amount in another notation', {}, { amount: '0.10' }, true],
  ['false for another typed price', { isPriceSuggested: false }, { price: '60500' }, false],
  ['false for another amount', {}, { amount: '0.2' }, false],
  ['false for another pair', {}, { symbol: pairForTests('ETH/USDT') }, false],
  ['false for the other side', {}, { side: 'SELL' }, false],
])('whether an order counts as a retry after a lost response: %s', (_, first, next, isSame) => {
  // `first` applies to both attempts, so they differ only by `next`. With `isPriceSuggested:
  // false` in `first`, both keys contain their price, and 60000 against 60500 makes two orders.
  // With the default of true, the price is left out of both keys.
  const before = { ...order, ...first };
  expect(fingerprintOf(dedupeKeyOf({ ...before, ...next })) === fingerprintOf(dedupeKeyOf(before))).toBe(
    isSame,
  );
});
