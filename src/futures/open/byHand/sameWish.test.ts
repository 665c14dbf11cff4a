/*
 * Checks which changes to a form still leave it the same order. Each case changes one figure,
 * reduces both forms with `dedupeKeyOf` or `typedIn`, and compares the fingerprints of the
 * results. Figures that come from the market or the account must not count, but what the user
 * chose must.
 */
import { expect, test } from 'vitest';
import { fingerprintOf } from '@/change/recovery/pendingRequests';
import { dedupeKeyOf, type NewPosition } from '@/futures/open/oneClick/openOneClick';
import { pairForTests } from '@/market/catalogue/pairForTests';
import type { FutureUIOrderParams } from './futuresOrder';
import { typedIn } from './futuresOrder';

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
  exits: [{ mode: 'sl', by: 'price', value: '50000', slippage: '0.001', isAdvised: true }],
};
/**
 * Only the slippage differs, 0.002 instead of 0.001. `isAdvised` stays true, so the change isn't
 * the user's.
 */
const advised = position.exits?.map((exit) => ({ ...exit, slippage: '0.002' }));

// The first override applies to both positions, the second only to the later one. With a typed
// price, both have `isPriceSuggested: false`, and 60000 against 60500 makes two different orders.
test.each<[string, Partial<NewPosition>, Partial<NewPosition>, boolean]>([
  ['what is left to spend', {}, { available: '0' }, true],
  ['the price that the book suggests', {}, { price: '60500' }, true],
  ['the slippage that is advised', {}, { exits: advised }, true],
  ['what the exchange tells of the pair', {}, { symbol: { ...symbol, precision: 5 } }, true],
  ['a price that was typed', { isPriceSuggested: false }, { price: '60500' }, false],
  ['another investment', {}, { investInfo: { invest: '200' } }, false],
  ['another pair', {}, { symbol: pairForTests('ETH.PERP/USDT') }, false],
])('a position with other figures is known as the same one, or not: %s', (_, first, next, isSame) => {
  const before = { ...position, ...first };
  expect(fingerprintOf(dedupeKeyOf({ ...before, ...next })) === fingerprintOf(dedupeKeyOf(before))).toBe(
    isSame,
  );
});

const order: FutureUIOrderParams = {
  symbol,
  orderType: 'LIMIT',
  side: 'BUY',
  amount: '1',
  investSide: 'base',
  price: '60000',
};

test.each([
  [true, true],
  [undefined, false],
])(
  'a limit order at another price is the same one only where nobody typed it',
  (isPriceSuggested, isSame) => {
    // An undefined `isPriceSuggested` counts as a typed price.
    const before = { ...order, isPriceSuggested };
    expect(fingerprintOf(typedIn({ ...before, price: '60500' })) === fingerprintOf(typedIn(before))).toBe(
      isSame,
    );
  },
);
