import { expect, test } from 'vitest';
import type { DegenTransactionSide } from '@/onchain/records/traders';
import { getCorrespondingX, priceCurveWithTrades } from './priceCurveWithTrades';

const candlesOf = (count: number) =>
  Array.from({ length: count }, (_, i) => ({ timestamp: i, close: String(i + 1) }));
const trade = (timestamp: number, side: DegenTransactionSide) => ({ timestamp, side, tradeCount: 1 });

test('reduces more than 60 prices to fewer, and keeps the first and the last', () => {
  expect(priceCurveWithTrades({ candles: candlesOf(60), trades: [] }).prices).toHaveLength(60);
  const { prices } = priceCurveWithTrades({ candles: candlesOf(61), trades: [] });
  // The prices are 1 to 61. Three are left out, at about equal distances.
  const leftOut = new Set([11, 31, 52]);
  const allPrices = Array.from({ length: 61 }, (_, i) => i + 1);
  expect(prices).toEqual(allPrices.filter((price) => !leftOut.has(price)));
});

test('marks trades at the price of their time, and the highest and lowest price', () => {
  const candles = [
    { timestamp: 40, close: '2' },
    { timestamp: 30, close: '3' },
    { timestamp: 20, close: 'NaN' },
    { timestamp: 10, close: '1' },
  ];
  // The trade at 5 is earlier than all prices, and left out. Those at 10 and 29 share a price, as the next one is "NaN". It is also
  // the lowest one, which then has no mark of its own.
  const trades = [trade(5, 'buy'), trade(10, 'buy'), trade(29, 'sell'), trade(99, 'sell')];
  expect(priceCurveWithTrades({ candles, trades })).toEqual({
    prices: [1, 3, 2],
    marks: [
      { at: 0, kind: 'both' },
      { at: 1, kind: 'highest' },
      { at: 2, kind: 'sell' },
    ],
  });
  // With a single price there is no curve, so nothing is marked.
  expect(priceCurveWithTrades({ candles: candles.slice(3), trades }).marks).toEqual([]);
});

// Prices at 10 and 20. -1: the trade is earlier than both.
test.each([
  [5, -1],
  [10, 0],
  [19, 0],
  [20, 1],
  [21, 1],
])('a trade at %i belongs to the price with index %i', (time, at) =>
  expect(getCorrespondingX(time, [10, 20])).toBe(at),
);
