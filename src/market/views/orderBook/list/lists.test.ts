import { expect, test } from 'vitest';
import { invertBook } from '@/market/depth/invertBook';
import type { OrderBook } from '@/market/depth/OrderBook';
import { depthCurves } from './depthCurves';
import { orderBookRows } from './orderBookRows';
import { decimalsOfStep, priceSteps } from './priceSteps';

/** `volume` is always the same as `quantity`. */
const levels = (...list: [price: number, quantity: number][]) =>
  list.map(([price, quantity]) => ({ price, quantity, volume: quantity }));
const book: OrderBook = { bids: levels([10, 1], [8, 3]), asks: levels([12, 2], [20, 6]) };

// Up to five steps. Except for the smallest, none is larger than 1/500 of the price.
test.each([
  [2, 68_000, [0.01, 0.1, 1, 10, 100]],
  [5, 0.12, [0.00001, 0.0001]],
  [2, undefined, [0.01]],
])('returns price steps for %s decimals and a price of %s', (precision, price, steps) => {
  expect(priceSteps(precision, price)).toEqual(steps);
  expect(decimalsOfStep(steps[0] ?? 0)).toBe(precision);
});

test('derives the price steps from the price if the number of decimals is unknown', () => {
  expect(priceSteps(undefined, 68_000)).toEqual([0.01, 0.1, 1, 10, 100]);
});

test('scales the bars of both sides by the larger total', () => {
  const { bids, asks } = orderBookRows(book);
  // The totals of 1, 4, 2 and 8, divided by the largest and rounded.
  expect([bids, asks].map((rows) => rows.map(({ scale }) => scale))).toEqual([
    [0.13, 0.5],
    [0.25, 1],
  ]);
});

test('inverts the book of a coin-margined pair, and swaps its sides', () => {
  // The new quantity is the value in the old quote coin, such as 12 × 2.
  expect(invertBook(book)).toEqual({
    bids: [
      { price: 1 / 12, quantity: 24, volume: 24 },
      { price: 0.05, quantity: 120, volume: 120 },
    ],
    asks: [
      { price: 0.1, quantity: 10, volume: 10 },
      { price: 0.125, quantity: 24, volume: 24 },
    ],
  });
});

test('a depth chart covers the same price range on both sides', () => {
  // The curves cover a distance of 3 around the middle, up to the lowest bid. The ask at 20 is outside. `x` is a fraction of this
  // range, `y` of the largest total, which is 4.
  expect(depthCurves(book)).toMatchObject({
    lowest: 8,
    middle: 11,
    highest: 14,
    bids: [
      // Each curve has an additional point at its edge of the chart. Here, the lowest bid is at the same place.
      { x: 0, y: 1 },
      { x: 0, y: 1 },
      { x: 2 / 6, y: 0.25 },
    ],
    asks: [
      { x: 4 / 6, y: 0.5 },
      { x: 1, y: 0.5 },
    ],
  });
  expect(depthCurves({ bids: [], asks: book.asks })).toBeUndefined();
});
