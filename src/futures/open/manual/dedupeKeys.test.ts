/*
 * Checks which changes turn a repeated order into a new one. Both tests fingerprint the keys of
 * two nearly equal inputs, one for one-click positions and one for the order form, and expect
 * equal fingerprints only where the user's own input is unchanged.
 */
import { expect, test } from 'vitest';
import { fingerprintOf } from '@/change/recovery/pendingRequests';
import { dedupeKeyOf, type NewPosition } from '@/futures/open/oneClick/openOneClick';
import { pairForTests } from '@/market/catalogue/pairForTests';
import type { FutureUIOrderParams } from './futuresOrder';
import { userInputOf } from './futuresOrder';

const symbol = pairForTests('BTC.PERP/USDT');

const position: NewPosition = {
  symbol,
  side: 'BUY',
  leverage: 10,
  investInfo: { invest: '100' },
  available: '1000',
  mode: 'Limit',
  price: '60000',
  isPriceSuggested: true,
  exits: [{ mode: 'sl', by: 'price', value: '50000' }],
};

// Changes to the first input, changes to the next one, and whether both count as the same.
test.each<[string, Partial<NewPosition>, Partial<NewPosition>, boolean]>([
  ['another available balance', {}, { available: '0' }, true],
  ['another suggested price', {}, { price: '60500' }, true],
  ['a stop-loss that the form has forgotten', {}, { exits: undefined }, true],
  ['updated data of the pair', {}, { symbol: { ...symbol, precision: 5 } }, true],
  ['another price entered by the user', { isPriceSuggested: false }, { price: '60500' }, false],
  ['another investment', {}, { investInfo: { invest: '200' } }, false],
  ['another pair', {}, { symbol: pairForTests('ETH.PERP/USDT') }, false],
])('recognizes a repeated position unless the user has changed something: %s', (_, first, next, isSame) => {
  // `next` is applied on top of `first`, so a flag set there holds for both inputs. With
  // `isPriceSuggested: false`, they differ only in the price, 60000 against 60500.
  const before = { ...position, ...first };
  expect(fingerprintOf(dedupeKeyOf({ ...before, ...next })) === fingerprintOf(dedupeKeyOf(before))).toBe(
    isSame,
  );
});

/**
 * Has no `level`, because `userInputOf` would then compare the level and ignore the price in both
 * cases.
 */
const order: FutureUIOrderParams = {
  symbol,
  orderType: 'LIMIT',
  side: 'BUY',
  amount: '1',
  investSide: 'base',
  price: '60000',
};

// A missing flag counts as a price from the user, so 60500 and 60000 stay different orders.
test.each([
  [true, true],
  [undefined, false],
])(
  'recognizes a limit order at another price only if the price was suggested',
  (isPriceSuggested, isSame) => {
    const before = { ...order, isPriceSuggested };
    expect(
      fingerprintOf(userInputOf({ ...before, price: '60500' })) === fingerprintOf(userInputOf(before)),
    ).toBe(isSame);
  },
);
