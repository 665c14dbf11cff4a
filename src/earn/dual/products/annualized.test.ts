import { beforeEach, expect, test, vi } from 'vitest';
import { calcAnnualizedValue } from '@/earn/spare/dual';
import { day } from '@/network/clock/spans';
import { dualCoinFMVipProductToVo, filterProduct } from './annualized';
import { product, start } from './productForTests';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

// The yearly rate is 36.5%, as the product yields 1% in ten days. `profit_cos_ratio` is a factor of this yield.
test('calculates the yearly rate for the remaining time, and applies the factor of an activity once', () => {
  expect(filterProduct(product)).toMatchObject({
    annualizedRate: '0.365',
    annualized: '+36.5%',
    profit_cos_ratio: '1',
  });
  const boosted = { ...product, extra: { activity_type: 'user_first', extra_profit_mul: '3' } };
  expect(filterProduct(boosted)).toMatchObject({
    annualizedRate: '1.095',
    profit_cos_ratio: '3',
    origin_profit_cos_ratio: '1',
  });
});

test('products that are parsed together use the same time, later ones the current time', async () => {
  const first = calcAnnualizedValue(product);
  vi.setSystemTime(start + day);
  expect(calcAnnualizedValue(product)).toBe(first);
  await Promise.resolve();
  expect(Number(calcAnnualizedValue(product))).toBeGreaterThan(Number(first));
});

// The ratio of the VIP product itself is 1.
test.each([
  [undefined, '0%', false],
  ['1', '0%', false],
  // 1 / 0.7457 is 1.341, rounded up to whole percents.
  ['0.7457', '35%', true],
])('a VIP product whose regular ratio is %s is better by %s', (regular, increase, isShown) => {
  expect(dualCoinFMVipProductToVo({ ...product, regular_profit_cos_ratio: regular })).toMatchObject({
    profitIncrease: increase,
    isShowProfitIncrease: isShown,
  });
});
