import { expect, test } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { formatNumber, type NumOptions } from '@/network/number/formatNumber';
import type { Numeric } from '@/network/number/SafeDecimal';
import { calcEslimatepParams } from './calcEslimatepParams';
import { type OrderSide, slippageOf, tradePriceRange } from './tradePriceRange';

/** `volume` is another name for the quantity. */
const level = (price: number, quantity: number) => ({ price, quantity, volume: quantity });
/** The asks are worth 20, 22 and 3 in the quote coin. */
const book = { asks: [level(2, 10), level(2.2, 10), level(3, 1)], bids: [level(1.9, 5), level(1.8, 5)] };

/**
 * Buys are given as a value in the quote coin, sells as a quantity of the base coin. Expected: prices of the first and the last
 * filled level, and their difference as a fraction. "InOb": the book is too small.
 */
test.each<[OrderSide, string, object, string]>([
  ['buy', '20', { buyLow: 2, buyHigh: 2 }, '0'],
  ['buy', '20.01', { buyHigh: 2.2 }, '0.1'],
  ['buy', '46', { buyHigh: undefined, buyHighInOb: 3, totalAsksVolume: '21' }, '0.5'],
  ['sell', '5', { sellHigh: 1.9, sellLow: 1.9 }, '0'],
  ['sell', '10.1', { sellLow: undefined, sellLowInOb: 1.8, totalBidsQuantity: '10' }, '0.0526315789'],
])('finds the price range of a %s of %s', (side, tradeValue, expected, slippage) => {
  const range = tradePriceRange(book, side, tradeValue);
  expect(range).toMatchObject(expected);
  expect(slippageOf(side, range)?.slice(0, 12)).toBe(slippage);
});

test('the slippage is undefined for an empty order book', () => {
  expect(slippageOf('buy', tradePriceRange({ asks: [], bids: [] }, 'buy', '1'))).toBeUndefined();
});

const order = {
  side: 'buy' as OrderSide,
  tradeValue: '100',
  feeRate: '0.001',
  slippageValue: '0.01',
  latestPrice: '2',
  symbolInfo: { baseDisplay: 'MEME', quoteDisplay: 'USDT', amount: 3 },
  $num: (value: Numeric, options?: NumOptions) => formatNumber(value, 'en', options),
};

test('estimates an order at the worst price within its slippage tolerance', () => {
  setDependenciesForTests('http://127.0.0.1');
  const buy = calcEslimatepParams(order);
  // 100 ÷ (2 × 1.01), minus the fee of 0.1%.
  expect(buy.eslimateOrderAmount?.toFixed(3)).toBe('49.455');
  expect(buy).toMatchObject({
    eslimateOrderAmountDisplay: '49.455 MEME',
    eslimateOrderFeeDisplay: '0.0495 MEME',
  });
  const sell = calcEslimatepParams({ ...order, side: 'sell', tradeValue: '10' });
  // 10 × 2 × 0.99, minus the fee of 0.1%.
  expect([sell.eslimateOrderAmount?.toFixed(), sell.eslimateOrderFee?.toFixed()]).toEqual([
    '19.7802',
    '0.0198',
  ]);
  expect(sell).toMatchObject({
    eslimateOrderAmountDisplay: '19.78 USDT',
    eslimateOrderFeeDisplay: '0.0198 USDT',
  });
  // Amounts in USDT have two decimals, whatever the pair's own precision.
  expect(calcEslimatepParams({ ...order, side: 'sell', tradeValue: '123455' })).toMatchObject({
    eslimateOrderAmountDisplay: '244,196.45 USDT',
    eslimateOrderFeeDisplay: '244.40 USDT',
  });
});

test.each([
  // Without a price or a fee rate, the estimate is 0, but displayed as unknown.
  [{ latestPrice: '' }, '0'],
  [{ latestPrice: '0' }, '0'],
  [{ feeRate: undefined }, '0'],
  [{ tradeValue: '.' }, undefined],
  [{ slippageValue: '' }, undefined],
  [{ symbolInfo: undefined }, undefined],
])('does not estimate an incomplete order: %o', (changes, amount) => {
  const estimate = calcEslimatepParams({ ...order, ...changes });
  expect(estimate).toMatchObject({ eslimateOrderAmountDisplay: '--', eslimateOrderFeeDisplay: '--' });
  expect(estimate.eslimateOrderAmount?.toFixed()).toBe(amount);
});
