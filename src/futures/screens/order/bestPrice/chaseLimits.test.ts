/*
 * Checks which price a tier picks from a two-level book, and which limits a chase distance then
 * puts around the picked prices.
 */
import { expect, test } from 'vitest';
import type { OrderBook } from '@/market/depth/OrderBook';
import { type Chase, chaseLimitsOf, getBBOPrice } from './chaseLimits';

/**
 * The first price becomes level 1, so each side has to be given best price first: asks upwards,
 * bids downwards.
 */
const side = (...prices: number[]) => prices.map((price) => ({ price, quantity: 1, volume: 1 }));
const book: OrderBook = { asks: side(100, 102), bids: side(99, 98) };

test.each([
  ['BUY', 'counterparty', 1, 100],
  ['SELL', 'counterparty', 2, 98],
  ['BUY', 'sameDirection', 2, 98],
  ['SELL', 'sameDirection', 1, 100],
  ['SELL', 'sameDirection', 3, undefined],
] as const)('%s at %s %i: %s', (orderSide, direction, level, price) => {
  expect(getBBOPrice(orderSide, { direction, level }, book)).toBe(price);
});

const first = { direction: 'counterparty', level: 1 } as const;
// The limits keep one decimal and are cut, not rounded: 100 + 0.55 = 100.55 gives 100.5, and 99 -
// 0.55 = 98.45 gives 98.4. A distance of 99 would bring the sale to 0, so its limit stays at 99.
test.each<[string, Partial<Chase>, OrderBook, [buy?: string, sell?: string]]>([
  ['no distance', { chaseDistanceValue: '' }, book, []],
  ['none at all', { chaseDistanceValue: '0' }, book, ['100', '99']],
  ['an amount', { chaseDistanceValue: '0.55' }, book, ['100.5', '98.4']],
  ['a percentage', { chaseDistanceType: 'PERCENT', chaseDistanceValue: '1' }, book, ['101', '98']],
  ['more than the price', { chaseDistanceValue: '99' }, book, ['199', '99']],
  ['half a book', { chaseDistanceValue: '5' }, { ...book, bids: [] }, ['100']],
])('%s', (_, chosen, known, [highBuyPrice, lowSellPrice]) => {
  const chase: Chase = { tier: first, chaseDistanceType: 'USDT', chaseDistanceValue: '', ...chosen };
  // `toEqual` ignores properties that are undefined, so the empty result of the first case matches
  // too.
  expect(chaseLimitsOf(chase, known, 1)).toEqual({ highBuyPrice, lowSellPrice });
});
