import { expect, test } from 'vitest';
import { getNoTrendPerGridVolume, getNoTrendTPPriceRange, getNoTrendTPProfit } from './neutralGridProfit';

const range = { top: 200, bottom: 100, count: 3, gridType: 'arithmetic' };

test('a neutral grid distributes its investment among all levels except the one at the price', () => {
  const money = { invest: 300, leverage: 2, price: 150, fee: 0.001 };
  // 95% of 600 dollars, distributed among the levels at 100 and 200, minus the fee.
  expect(getNoTrendPerGridVolume(range, money)).toBe('1.8981');
  // Without a valid range, there is no order size.
  expect(getNoTrendPerGridVolume({ ...range, top: 100 }, money)).toBe('0');
});

// The levels are 100, 150 and 200. The one nearest to the price has no order, also if the price is outside of the range.
test.each([
  [90, [undefined, '150']],
  [150, ['100', '200']],
  [199, ['150', undefined]],
  [250, ['150', undefined]],
])('at a price of %s, the next trades are at %j', (price, lines) => {
  const { min, max } = getNoTrendTPPriceRange({ ...range, price }) ?? {};
  expect([min?.toFixed(), max?.toFixed()]).toEqual(lines);
});

test('calculates no profit for a number of trades that is already reached', () => {
  const grid = { ...range, price: 150, perGridVol: 1, invest: 100, fee: 0, profit: 7, trx: 4 };
  expect(getNoTrendTPProfit(grid, 4)).toBeUndefined();
  // Two more trades with a profit of 50 each, plus the 7 so far.
  expect(getNoTrendTPProfit(grid, 6)).toEqual({ profit: 107, ratio: 1.07 });
});
