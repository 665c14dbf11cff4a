import { expect, test } from 'vitest';
import { GridUtils } from './gridPrices';

test('divides a range into equal steps or ratios with both ends, and rejects a single price', () => {
  const prices = (high: number, low: number, steps: 'arithmetic' | 'geometric') =>
    // 3 is the number of prices. The last argument of `toDecimalPlaces` is the rounding: half up.
    GridUtils.getPriceInterverArr(high, low, 3, steps).map((price) => price.toDecimalPlaces(8, 4).toFixed());
  expect(prices(110, 100, 'arithmetic')).toEqual(['100', '105', '110']);
  expect(prices(121, 100, 'geometric')).toEqual(['100', '110', '121']);
  expect(() => GridUtils.getPriceInterverArr(110, 100, 1, 'arithmetic')).toThrow('params has wrong');
});
