import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { checkCMPriceLimitExceeded, checkPriceErrorV2, checkPriceRangeError } from './priceRangeChecks';

// A price step of 0.0000001 allows prices up to 1 ÷ 0.0000001.
test.each([
  [{ price: { min: '0.0000001' } }, '10000001', 'grid_futures_cm_max_limit_price'],
  [{ price: { min: '0.0000001' } }, '10000000', undefined],
  [undefined, '10000001', undefined],
])('limits displayed prices of coin-margined pairs by their price step: %j, %s', (limit, price, problem) => {
  // `precision` belongs to the displayed price.
  const symbolInfo = pairForTests('USDT.PERP/BTC', { precision: 1, limit });
  expect(checkCMPriceLimitExceeded({ price, symbolInfo, mode: 'coin_margin' })).toBe(problem);
});

test('the range of a neutral grid must contain the current price', () => {
  const range = { bottom: '100', top: '200', trend: 'no_trend' };
  expect(checkPriceErrorV2({ ...range, curPrice: '100' })).toBeUndefined();
  expect(checkPriceErrorV2({ ...range, curPrice: '99' })).toBe('grid_futures_low_need_lt_cur_price');
  // Coin-margined pairs are traded at 1 ÷ price, so the lower limit is displayed as the upper one.
  expect(checkPriceErrorV2({ ...range, curPrice: '99', mode: 'coin_margin' })).toBe(
    'grid_futures_high_need_gt_cur_price',
  );
  expect(checkPriceErrorV2({ ...range, trend: 'long', curPrice: '99' })).toBeUndefined();
});

test('the new range of a running neutral grid must contain the price at which it started', () => {
  expect(checkPriceRangeError('100', '200', 'no_trend', '250')).toMatch(/high_need_gt_init/);
  // 0: the price is unknown.
  expect(checkPriceRangeError('100', '200', 'no_trend', '0')).toBeUndefined();
});
