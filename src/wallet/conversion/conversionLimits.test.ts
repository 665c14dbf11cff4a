import { expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { checkTotalOrderBalance } from '@/wallet/spare/useSwapExchange';
import { orderOfConversion } from './conversion';
import { type ConversionLimits, conversionRangeOf, depthNear } from './conversionLimits';
import { readConfig, rulesOf } from './conversionRules';

/** `volume` isn't used here. */
const level = (price: number, quantity: number) => ({ price, quantity, volume: quantity });

// Names with `ask` apply to purchases, in the quote coin; names with `bid` to sales, in the base coin.

test('adds up the orders near the price', () => {
  const book = {
    asks: [level(100, 1), level(100.5, 2), level(101, 5)],
    bids: [level(99.6, 3), level(99, 4)],
  };
  // `…MaxPer`: how far from the price the orders may be. 0 stands for the default of 0.5%.
  expect(depthNear(book, 100, { askMaxPer: 0 })).toEqual({ askMaxCalc: 301, bidMaxCalc: 3 });
  expect(depthNear(book, 100, { askMaxPer: 0.01, bidMaxPer: 0.01 })).toEqual({
    askMaxCalc: 806,
    bidMaxCalc: 7,
  });
  expect(depthNear({ asks: [], bids: [] }, 100, {})).toEqual({ askMaxCalc: 0, bidMaxCalc: 0 });
});

test.each([
  [0.001, 0.001],
  // Values from 0.01 on are percent: 0.1% is 0.001.
  ['0.1', 0.001],
  [undefined, undefined],
])('reads a fee of %s as the fraction %s', (regularFee, fee) => {
  expect(readConfig({ regularFee }).regularFee).toBe(fee);
});

test('prefers the rules of a pair to the general ones', () => {
  const config = {
    askMaxPer: 0.01,
    askSpreadPer: 0.1,
    interval: 500,
    abLimits: [{ symbol: 'BTC_USDT', askMinAva: 5 }],
  };
  expect(rulesOf(config, 'BTC', 'USDT')).toMatchObject({ askMinAva: 5, askSpreadPer: 0.1, interval: 500 });
  // A pair with its own rules doesn't use the general `askMaxPer`: if it has none, the default of 0.5% applies.
  expect(rulesOf(config, 'BTC', 'USDT').askMaxPer).toBeUndefined();
  expect(rulesOf(config, 'ETH', 'USDT')).toMatchObject({ symbol: 'ETH_USDT', askMaxPer: 0.01 });
});

const symbol = {
  ...pairForTests('BTC/USDT'),
  // spending: value of a purchase in the quote coin; dumping: quantity of a sale in the base coin.
  limit: { spending: { min: '0.01', max: '1000' }, dumping: { min: '0.001' } },
};
/** `…MaxCalc`: amounts that the order book can fill. */
const deepMarket = { askMaxCalc: 500.019, bidMaxCalc: 2, price: 1 };
/** `amount`: decimals of quantities. */
const pairWithLimits = { ...symbol, amount: 3 };
const { limit: _, ...pairWithoutLimits } = { ...pairWithLimits, amount: 6 };

test.each<
  [ExchangeSymbol, 'buy' | 'sell', typeof deepMarket & ConversionLimits, { min: number; max: number }]
>([
  // The order book has 500.019 USDT: rounded down to the decimals of the pair's minimum.
  [pairWithLimits, 'buy', deepMarket, { min: 0.01, max: 500.01 }],
  // `…MinAva` and `…MaxAva`: limits that the exchange has configured for conversions.
  [pairWithLimits, 'buy', { ...deepMarket, askMinAva: 5, askMaxAva: 50 }, { min: 5, max: 50 }],
  [pairWithLimits, 'buy', { ...deepMarket, askMaxCalc: 0 }, { min: 0.01, max: 0 }],
  [pairWithLimits, 'sell', { ...deepMarket, price: 100 }, { min: 0.001, max: 2 }],
  // The pair's minimum order value also applies to sales: 5 / 300, rounded up.
  [
    { ...pairWithLimits, limit: { spending: { min: '5' } } },
    'sell',
    { ...deepMarket, price: 300 },
    { min: 0.017, max: 2 },
  ],
  // The minimum pays for the smallest unit of the received coin: 0.000001 BTC cost 0.07 USDT.
  [pairWithoutLimits, 'buy', { ...deepMarket, price: 67_117.72 }, { min: 0.07, max: 500.01 }],
  [pairWithoutLimits, 'sell', { ...deepMarket, price: 67_117.72 }, { min: 0.000_001, max: 2 }],
])('for the pair %o, limits a %s with %o', (pair, side, limits, range) => {
  expect(conversionRangeOf(pair, side, limits, NumberCommonUtils.effectiveDecimal)).toEqual(range);
});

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

// `undefined` stands for the exchange's default market, which has market orders.
test.each([
  ['buy', undefined, { marketParam: { type: 'market', spending: '210' } }],
  ['sell', undefined, { marketParam: { type: 'market', amount: '210' } }],
  // This market has no market orders, so the limit is 5% beyond the price. At 105, 210 USDT buy 2 BTC.
  ['buy', 'elsewhere', { customParam: { type: 'limit', price: '105', amount: '2' } }],
  ['sell', 'elsewhere', { customParam: { type: 'limit', price: '95', amount: '210' } }],
] as const)('converts a %s on the market %s into the order %o', (side, market, order) => {
  const conversion = { base: 'BTC', quote: 'USDT', side, amount: '210', price: '100' };
  expect(orderOfConversion(conversion, market)).toMatchObject(order);
});
