import { expect, test } from 'vitest';
import { gridForTests } from '@/bot/grid/gridForTests';
import { rangeFormOf } from '@/bot/grid/runningGrid';
import { expectedLoss } from './expectedLoss';

test('calculates the loss of a grid from its current coins, not from the original investment', () => {
  // 1,000 dollars on 100 to 200, started at 150; at 90 all of it is in coins.
  const profit = { gridProfitOriginal: 0, profitWithdrawn: 0 };
  const fallen = {
    gridType: 'arithmetic',
    trend: 'long',
    baseAmount: 7.4,
    quoteAmount: 0,
    ...profit,
  } as const;
  // The new range needs only 6.73 of the grid's 7.4 coins.
  const range = { bottom: '80', top: '200', row: '11' };
  const form = rangeFormOf({ orderType: 'grid_v5' }, fallen, gridForTests.symbol, range, '90', 0);
  const loss = expectedLoss(form, { baseAmount: fallen.baseAmount, cost: 135 });
  // The coins sold now have lost 135 − 90 each.
  expect(Number(loss?.sold)).toBeCloseTo(0.67, 2);
  expect(Number(loss?.amount)).toBeCloseTo(30, 0);
});

test('sells excess coins immediately and the others later', () => {
  // The levels are 100, 150 and 200. With these 1,000 dollars, the new grid needs 4 coins, worth 600, to sell them at 200, and 400
  // dollars to buy 4 more at 100.
  const form = { ...gridForTests, top: '200', bottom: '100', count: '3', invest: '1000', currentPrice: 150 };
  // So it sells 6 of 10 coins now, at 150, and the other 4 later, at 175 on average. The loss is 6 × 30 + 4 × 5.
  expect(expectedLoss(form, { baseAmount: 10, cost: 180 })).toEqual({
    sold: '6',
    amount: '200',
    isOverall: true,
  });
  // Only the coins that are sold now make a loss: 6 × 10. The profit of the later sale isn't deducted.
  expect(expectedLoss(form, { baseAmount: 10, cost: 160 })).toEqual({
    sold: '6',
    amount: '60',
    isOverall: false,
  });
  expect(expectedLoss(form, { baseAmount: 10, cost: 120 })).toBeUndefined();
  // All 4 are needed, so none is sold now.
  expect(expectedLoss(form, { baseAmount: 4, cost: 160 })).toBeUndefined();
});
