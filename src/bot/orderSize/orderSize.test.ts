import { expect, test } from 'vitest';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { amountOfShare, boundedText, boundedValue, shareOfAmount } from './amountAndShare';
import { queryBuyMaxAmountToAdvice, querySellMaxAmountToAdvice } from './bookAdvice';
import { checkPrice, getMaxAmount, getMinAmount, getMinCost } from './limits';
import { parseCostSupportTrading, parsePriceSupportTrading } from './parse';

const pair = { precision: 2, amount: 4, precisionCost: 2 };

test('an order has a least and a most, by quantity and by value', () => {
  const limited = { ...pair, limit: { amount: { min: '0.001' }, cost: { min: '10', max: '1000' } } };
  expect(getMinAmount(limited, 5000)?.toFixed()).toBe('0.002');
  expect(getMinCost(limited, 5000)?.toFixed()).toBe('10');
  expect(getMaxAmount(limited, 20)?.toFixed()).toBe('50');
  expect(getMinAmount(pair, 20)).toBeUndefined();
  // Without rounding errors: 0.1 × 3 is 0.3.
  expect(getMinCost({ ...pair, limit: { amount: { min: '0.1' } } }, 3)?.toFixed()).toBe('0.3');
});

test('the least value that is shown is taken, also of pairs whose prices have more decimals', () => {
  const symbol = { precision: 2, precisionCost: 6, limit: { cost: { min: '0.000123' } } } as ExchangeSymbol;
  expect(parseCostSupportTrading('0.000123', symbol).toFixed()).toBe('0.000123');
  expect(() => parseCostSupportTrading('0.000122', symbol)).toThrow(
    expect.objectContaining({ message: 'trade_error_low_cost' }),
  );
  const priced = { ...pair, limit: { price: { max: '100' } } } as unknown as ExchangeSymbol;
  expect(checkPrice('100', priced)).toBe(true);
  expect(() => parsePriceSupportTrading('100', priced)).toThrow(
    expect.objectContaining({ message: 'trade_error_price_too_high' }),
  );
});

test('text and slider follow each other', () => {
  const balance = { balance: 1000, cost: 20 };
  expect(amountOfShare(0.5, balance, 4)).toBe('25');
  expect(amountOfShare(0, balance, 4)).toBe('');
  expect(['50', '25', '60', ''].map((text) => shareOfAmount(text, balance))).toEqual([1, 0.5, 1, 0]);
  expect(shareOfAmount('5', { balance: 0 })).toBe(0);
  const bounds = { min: 0, max: 1, isPercent: true };
  expect([boundedValue('150', bounds), boundedText(0.25, bounds), boundedText(0, bounds)]).toEqual([
    1,
    '25',
    '',
  ]);
});

test('an order book tells how much can be traded near the price', () => {
  const levels = (...prices: number[]) => prices.map((price) => ({ price, quantity: 2 }));
  expect(queryBuyMaxAmountToAdvice(levels(101, 105, 106), 100, 0.05)).toEqual({
    maxAmount: 4,
    offsetRate: 0.05,
  });
  expect(queryBuyMaxAmountToAdvice(levels(101, 102), 100, 0.05)).toEqual({ maxAmount: 4, offsetRate: 0.02 });
  expect(querySellMaxAmountToAdvice(levels(99, 95, 94), 100, 0.05)).toEqual({
    maxAmount: 4,
    offsetRate: 0.05,
  });
  expect(querySellMaxAmountToAdvice([], 100, 0.05)).toEqual({ maxAmount: 0, offsetRate: 0.05 });
});
