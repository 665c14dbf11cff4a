/*
 * Checks how the withdrawable profit of a spot grid is calculated from its balance, and which
 * profits are too small to be listed.
 */
import { expect, test } from 'vitest';
import { aboveMinimumProfit, calculateWithdrawableProfit, type GridWithProfit } from './withdrawableProfit';

const grid: GridWithProfit = {
  latestQuoteAmount: 150,
  quoteNeed: 100,
  quoteFeeReserve: 1,
  baseFeeReserve: 0.01,
  high: 2000,
  profitWithdrawn: 5,
};

test.each([
  // 150 − needed − 1 − 0.01 × 2000 × 1.2 − 5. "Needed" is `quoteNeed` (100) for gridV3, else the value of the buy orders. The
  // factor 1.2 is `feeMargin`.
  ['uses the requirement that the oldest grids send', 'gridV3', grid, '90', '20'],
  ['uses the value of the buy orders for other grids', 'gridV4', grid, '90', '30'],
  ['returns no profit while the buy orders are unknown', 'gridV4', grid, undefined, undefined],
  ['returns 0 if the orders need all funds', 'gridV4', grid, '130', '0'],
  ['returns 0 for less than the minimum transfer', 'gridV4', grid, '119.9999995', '0'],
])('%s', (_name, type, releasing, buys, profit) => {
  // The fee reserve in the base coin costs 0.01 × 2000 × 1.2 = 24, so 120 remain before the needed
  // funds are subtracted. Needs of 100 leave 20, 90 leave 30, and 130 would leave −10, which
  // becomes 0. The last case leaves 0.0000005, below the minimum of 0.000001.
  expect(calculateWithdrawableProfit(type, releasing, buys)).toBe(profit);
});

test('ignores rounding remainders of bots whose profit was just withdrawn', () => {
  const bot = {
    orderType: 'grid_v5',
    base: 'BTC',
    quote: 'USDT',
    symbol: '',
    withdrawCurrency: '',
    shareRatio: '0',
  };
  // The index serves as the ID, so only the bot with 0.2, ID 1, may remain.
  const profits = ['0.000000003', '0.2'].map((maxAmount, i) => ({ ...bot, orderId: String(i), maxAmount }));
  expect(aboveMinimumProfit(profits).map(({ orderId }) => orderId)).toEqual(['1']);
});
