/*
 * Checks with worked numbers how the prices of a grid are spread, which amount is the smallest for
 * one order, and how a slider for all orders converts to the amount of one and back.
 */
import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { getLimitTradeMin, GridUtils, TextAndSliderSyncTool } from './gridPrices';

test('prices lie at equal steps or ratios, and the last one is the highest itself', () => {
  const prices = (high: number, low: number, steps: 'arithmetic' | 'geometric') =>
    GridUtils.getPriceInterverArr(high, low, 3, steps).map((price) => price.toDecimalPlaces(8, 4).toFixed());
  expect(prices(110, 100, 'arithmetic')).toEqual(['100', '105', '110']);
  expect(prices(121, 100, 'geometric')).toEqual(['100', '110', '121']);
  expect(() => GridUtils.getPriceInterverArr(110, 100, 1, 'arithmetic')).toThrow('params has wrong');
});

const symbol = pairForTests('BTC.PERP/USDT', {
  amount: 4,
  precisionCost: 2,
  limit: { amount: { min: '0.0001' }, spending: { min: '5' } },
});

test('the smallest amount is one that can be sent', () => {
  // The minimum value needs 5 / 30,000 = 0.000167, which is rounded up to 4 decimals. The next two
  // results start from that rounded quantity: 0.0002 × 30,000 = 6, and 6 / 10 = 0.6.
  expect(getLimitTradeMin('base', symbol, 30_000, 10)).toBe('0.0002');
  expect(getLimitTradeMin('quote', symbol, 30_000, 10)).toBe('6');
  expect(getLimitTradeMin('cost', symbol, 30_000, 10)).toBe('0.6');
  expect(getLimitTradeMin('base', symbol, 30_000, 10, true)).toBe('0.0001');
  expect(getLimitTradeMin('base', symbol, 0, 10)).toBe('0');
});

test('a slider for all orders and the amount of one tell the same', () => {
  const slider = { symbol, investSide: 'cost', leverage: 10, count: 4, max: 4000 } as const;
  // The whole cost is 4000 / 10 = 400, and half of it over 4 orders is 50 each.
  expect(TextAndSliderSyncTool.amountAt(0.5, slider)).toBe('50');
  expect(TextAndSliderSyncTool.sliderAt('50', slider)).toBe(0.5);
  expect(TextAndSliderSyncTool.sliderAt('500', slider)).toBe(1);
  expect(TextAndSliderSyncTool.amountAt(0, slider)).toBe('');
  expect(TextAndSliderSyncTool.sliderAt('50', { ...slider, max: 0 })).toBe(0);
});
