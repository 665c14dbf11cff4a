/*
 * Checks how the withdrawable profit of a grid is calculated, and which bots remain in the list of
 * those worth withdrawing from.
 */
import { expect, test } from 'vitest';
import { extractableProfit, type ReleasingGrid, worthReleasing } from './extractable';

const grid: ReleasingGrid = {
  latestQuoteAmount: 150,
  quoteNeed: 100,
  quoteFeeReserve: 1,
  baseFeeReserve: 0.01,
  high: 2000,
  profitWithdrawn: 5,
};

// For `gridV4`, the fourth value replaces `quoteNeed`: 150 − 90 − 1 − 24 − 5 = 30. With 130 the
// result would be −10, which becomes "0", and with 119.9999995 only 0.0000005 is left, which also
// counts as "0".
test.each([
  // 150 − 100 − 1 − 0.01 × 2000 × 1.2 − 5
  ['the oldest kind tells what it needs', 'gridV3', grid, '90', '20'],
  ['the others need what their purchases take', 'gridV4', grid, '90', '30'],
  ['money of purchases that aren’t known is no profit', 'gridV4', grid, undefined, undefined],
  ['nothing is left', 'gridV4', grid, '130', '0'],
  ['less than a transfer is worth', 'gridV4', grid, '119.9999995', '0'],
])('%s', (_name, type, releasing, buys, profit) => {
  expect(extractableProfit(type, releasing, buys)).toBe(profit);
});

test('a bot whose profit has just been taken out isn’t offered again for what is left of it', () => {
  const bot = {
    orderType: 'grid_v5',
    base: 'BTC',
    quote: 'USDT',
    symbol: '',
    withdrawCurrency: '',
    shareRatio: '0',
  };
  // The index becomes the id, so the expected "1" is the bot with 0.2.
  const profits = ['0.000000003', '0.2'].map((maxAmount, i) => ({ ...bot, orderId: String(i), maxAmount }));
  expect(worthReleasing(profits).map(({ orderId }) => orderId)).toEqual(['1']);
});
