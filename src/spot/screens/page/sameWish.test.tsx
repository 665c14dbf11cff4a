/*
 * Pins down which changes leave the fingerprint of a spot order the same, so that repeating it
 * after a lost answer counts as a retry, and which ones make it a new order.
 */
import { expect, test } from 'vitest';
import { fingerprintOf } from '@/change/recovery/pendingRequests';
import { pairForTests, spotPairForTests as symbol } from '@/market/catalogue/pairForTests';
import { dedupeKeyOf, type SpotChoice } from './submitSpotOrder';

const order: SpotChoice = {
  symbol,
  side: 'BUY',
  orderType: 'LIMIT',
  amount: '0.1',
  price: '60000',
  isPriceFollowed: true,
};

test.each<[string, Partial<SpotChoice>, Partial<SpotChoice>, boolean]>([
  ['the price that the form takes from the market', {}, { price: '60500' }, true],
  ['what the exchange tells of the pair', {}, { symbol: { ...symbol, precision: 5 } }, true],
  ['the same amount, written in another way', {}, { amount: '0.10' }, true],
  ['a price that was typed', { isPriceFollowed: false }, { price: '60500' }, false],
  ['another amount', {}, { amount: '0.2' }, false],
  ['another pair', {}, { symbol: pairForTests('ETH/USDT') }, false],
  ['the other side', {}, { side: 'SELL' }, false],
])(
  'after a lost answer, an order with another figure is the same one, or not: %s',
  (_, first, next, isSame) => {
    // `first` applies to both orders, `next` only to the later one. With `isPriceFollowed` off in
    // both, 60,000 and 60,500 must differ.
    const before = { ...order, ...first };
    expect(fingerprintOf(dedupeKeyOf({ ...before, ...next })) === fingerprintOf(dedupeKeyOf(before))).toBe(
      isSame,
    );
  },
);
