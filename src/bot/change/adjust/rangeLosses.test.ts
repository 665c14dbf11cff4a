import { expect, test } from 'vitest';
import { gridForTests } from '@/bot/grid/gridForTests';
import { calcAdviseParamExist, calcUserParamsAvgSellPrice } from './rangeLosses';

/** With growing steps between its levels, from 100 to 200. */
const geometricGrid = { ...gridForTests, gridType: 'geometric', count: '232', currentPrice: 105 };

test('calculates the average selling price', () => {
  // With equal steps, half-way from the current price of 150 to the top at 200.
  expect(calcUserParamsAvgSellPrice(gridForTests)?.toNumber()).toBe(175);
  // Below the range, which starts at 100, the grid sells on all levels.
  expect(calcUserParamsAvgSellPrice({ ...gridForTests, currentPrice: 80 })?.toNumber()).toBe(150);
  // With growing steps, the average of the levels above the price.
  expect(calcUserParamsAvgSellPrice(geometricGrid)?.toNumber()).toBeCloseTo(147.6, 1);
});

test('advises to keep the lower limit if a lower one makes the grid sell below cost', () => {
  // The new range starts at 100, and its average selling price is 147.6.
  const runningGrid = { low: 110, number: 50, baseAmount: 1, quoteAmount: 0, cost: 150 };
  expect(calcAdviseParamExist(geometricGrid, runningGrid)).toBe(true);
  expect(calcAdviseParamExist(geometricGrid, { ...runningGrid, low: 100 })).toBe(false);
  // Grids with the maximum number of levels get no advice.
  expect(calcAdviseParamExist(geometricGrid, { ...runningGrid, number: 1000 })).toBe(false);
});
