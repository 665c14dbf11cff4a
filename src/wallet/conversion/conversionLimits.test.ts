/*
 * Checks how an order book and a pair's limits become the range of amounts that a user may
 * convert. The first table sums book levels with `depthNear`. The second starts from fixed sums of
 * that kind and has `conversionRangeOf` combine them with the limits of pairs and of the exchange.
 * The last one tests typed texts against a finished range.
 */
import { expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { checkTotalOrderBalance } from '@/wallet/spare/useSwapExchange';
import {
  type ConversionLimits,
  type ConversionRange,
  conversionRangeOf,
  depthNear,
} from './conversionLimits';

// Names with `ask` apply to purchases, in USDT; names with `bid` to sales, in BTC.

/** `volume` isn't used here. */
const level = (price: number, quantity: number) => ({ price, quantity, volume: quantity });
/**
 * The levels at 100.5, 101 and 99 lie exactly on the 0.5% and 1% bounds, so they also prove that
 * the bounds are inclusive.
 */
const book = {
  asks: [level(100, 1), level(100.5, 2), level(101, 5)],
  bids: [level(99.6, 3), level(99, 4)],
};

// With 0.5%, asks count up to 100.5: 100 × 1 + 100.5 × 2 = 301. With 1%, 101 × 5 is added, which
// makes 806. Bids add up quantities only: 3, then 3 + 4.
test.each([
  ['0.5% if 0 or nothing is configured', book, { askMaxPer: 0 }, { askMaxCalc: 301, bidMaxCalc: 3 }],
  ['the configured 1%', book, { askMaxPer: 0.01, bidMaxPer: 0.01 }, { askMaxCalc: 806, bidMaxCalc: 7 }],
  ['0.5% in an empty order book', { asks: [], bids: [] }, {}, { askMaxCalc: 0, bidMaxCalc: 0 }],
])('adds up the orders near the price: up to %s', (_, orders, maxDistance, amounts) => {
  expect(depthNear(orders, 100, maxDistance)).toEqual(amounts);
});

/** The order book can fill a purchase for 500.019 USDT, or a sale of 2 BTC. */
const limits = { askMaxCalc: 500.019, bidMaxCalc: 2, price: 1 };
/**
 * Has no limits of its own, so rounding alone decides the minimum, and the book the maximum.
 */
const pair = pairForTests('BTC/USDT', { amount: 6 });
/** Purchases from 0.01 to 1000 USDT, and sales from 0.001 BTC. */
const limitedPair = pairForTests('BTC/USDT', {
  amount: 3,
  limit: { spending: { min: '0.01', max: '1000' }, dumping: { min: '0.001' } },
});
const pairFrom5USDT = pairForTests('BTC/USDT', { amount: 3, limit: { spending: { min: '5' } } });

// An empty book must keep its maximum of 0, unlike configured limits, where 0 means no limit. The
// maximum below the minimum is what `conversionRangeProblem` recognizes.
test.each<[string, ExchangeSymbol, 'buy' | 'sell', typeof limits & ConversionLimits, ConversionRange]>([
  [
    "a purchase to the order book, rounded down to the decimals of the pair's minimum",
    limitedPair,
    'buy',
    limits,
    { min: 0.01, max: 500.01 },
  ],
  [
    'a purchase to the minimum and maximum that the exchange has configured for conversions',
    limitedPair,
    'buy',
    { ...limits, askMinAva: 5, askMaxAva: 50 },
    { min: 5, max: 50 },
  ],
  [
    'a purchase to 0 if the order book is empty',
    limitedPair,
    'buy',
    { ...limits, askMaxCalc: 0 },
    { min: 0.01, max: 0 },
  ],
  [
    "a sale to the pair's minimum and the order book",
    limitedPair,
    'sell',
    { ...limits, price: 100 },
    { min: 0.001, max: 2 },
  ],
  [
    "a sale to the pair's minimum value: 5 USDT are 0.017 BTC, rounded up",
    pairFrom5USDT,
    'sell',
    { ...limits, price: 300 },
    { min: 0.017, max: 2 },
  ],
  [
    'a purchase to the price of the smallest unit: 0.000001 BTC cost 0.07 USDT',
    pair,
    'buy',
    { ...limits, price: 67_117.72 },
    { min: 0.07, max: 500.01 },
  ],
  ['a sale to the smallest unit', pair, 'sell', { ...limits, price: 67_117.72 }, { min: 0.000_001, max: 2 }],
])('limits %s', (_, symbol, side, conversionLimits, range) => {
  // The formatter has to cut decimals off: rounding 500.019 to the nearest cent would give 500.02,
  // more than the book offers.
  expect(conversionRangeOf(symbol, side, conversionLimits, NumberCommonUtils.effectiveDecimal)).toEqual(
    range,
  );
});

// Both ends are allowed. "1e1" is refused although its value, 10, is within the range.
test.each([
  ['5', true],
  ['50', true],
  ['4.99', false],
  ['50.01', false],
  ['', false],
  ['1e1', false],
])('with a range of 5 to 50, allows "%s": %s', (text, isAllowed) => {
  expect(checkTotalOrderBalance($st, text, { min: 5, max: 50 })).toBe(isAllowed);
});
