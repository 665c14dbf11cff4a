import { expect, test } from 'vitest';
import { pickClosestProducts } from './pickClosest';
import { product } from './productForTests';

test('keeps products that are closer to the target than all earlier ones on the same side of it', () => {
  const products = ['0.15', '0.12', '0.12', '0.08', '0.09', '0.07'].map((annualizedRate) => ({
    ...product,
    annualizedRate,
  }));
  const closest = pickClosestProducts('target_return', products, { rate: '10' }, undefined);
  // 15% and 12% are above the target of 10%, the others below. 12% is the closest, so its repetition is left out.
  expect(closest.map(({ annualizedRate }) => annualizedRate)).toEqual(['0.15', '0.12', '0.08', '0.09']);
});

test('keeps only one of two products exactly at the target price', () => {
  // Buys the base coin 10% below the market price of 100.
  const productAtTarget = {
    ...product,
    dual_type: 'DUAL_CURRENCY',
    strike: '90',
    annualizedRate: '0.2',
  } as const;
  const products = [productAtTarget, productAtTarget];
  expect(pickClosestProducts('price_limit_bound', products, { distance: '10' }, '100')).toHaveLength(1);
});

test('keeps no products for a distance from the market price while that is unknown', () => {
  const products = [{ ...product, strike: '120', annualizedRate: '0.2' }];
  expect(pickClosestProducts('price_limit_bound', products, { distance: '10' }, undefined)).toEqual([]);
});
