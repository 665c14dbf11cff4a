/*
 * Checks which side and level of the order book determine an order's price.
 */
import { expect, test } from 'vitest';
import type { OrderBook } from '@/market/depth/OrderBook';
import { getBBOPrice } from './bboTiers';

const side = (...prices: number[]) => prices.map((price) => ({ price, quantity: 1, volume: 1 }));
/**
 * Both sides start at their best price, so level 2 of the bids is 98. With two levels each, level
 * 3 has no price.
 */
const book: OrderBook = { asks: side(100, 102), bids: side(99, 98) };

// The counterparties of a buyer are the asks. Level 1 is the best price.
test.each([
  ['BUY', 'counterparty', 1, 100],
  ['SELL', 'counterparty', 2, 98],
  ['BUY', 'sameDirection', 2, 98],
  ['SELL', 'sameDirection', 1, 100],
  ['SELL', 'sameDirection', 3, undefined],
] as const)('the price for %s at %s level %i is %s', (orderSide, direction, level, price) => {
  expect(getBBOPrice(orderSide, { direction, level }, book)).toBe(price);
});
