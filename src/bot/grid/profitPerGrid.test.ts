import { expect, test } from 'vitest';
import { gridForTests } from './gridForTests';
import { GridTradingCalcProfitPerGrid } from './profitPerGrid';

test('calculates the lowest and highest profit of a trade after fees', () => {
  // From 100 to 150, and from 150 to 200, with a fee of 0.1% for each order.
  const [fromMiddle, fromBottom] = [(200 * 0.999) / 150 - 1.001, (150 * 0.999) / 100 - 1.001];
  expect(GridTradingCalcProfitPerGrid(gridForTests, '0.001').map(Number)).toEqual([
    expect.closeTo(fromMiddle, 9),
    expect.closeTo(fromBottom, 9),
  ]);
});
