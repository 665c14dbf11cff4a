/*
 * Checks the calculations behind an infinity grid's request with fixed numbers: the price limit of
 * the initial purchase, the split of an investment between two coins, and the comparison of profit
 * and fees. The cases start from one shared grid and override single fields, so changing its
 * values shifts the expected results.
 */
import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { noStop } from './copiedStops';
import { feeLossProblem, type InfinityGrid, requestOf, splitBetweenCoins } from './infinityGrid';

/**
 * Base amounts are rounded down to these 4 decimals, which leaves the 0.01 BTC expected below
 * unchanged.
 */
const symbol = pairForTests('BTC/USDT', { amount: 4 });
const grid: InfinityGrid = {
  bottom: '40000',
  profitPerGrid: '0.006',
  gridType: 'geometric',
  earnCoin: 'USDT',
  invest: '1000',
  useAllCoins: false,
  openPriceLimit: '',
  slippage: '',
  trigger: '',
  takeProfit: noStop,
  stopLoss: noStop,
};

// A limit of 0.01 accepts a price that is 1% higher.
test.each<[string, Partial<InfinityGrid>, string | undefined]>([
  ['no limit', {}, undefined],
  ['the current price', { openPriceLimit: '0.01' }, '50500'],
  ['the trigger price', { openPriceLimit: '0.01', trigger: '45000' }, '45450'],
])("limits the price of an infinity grid's initial purchase: based on %s", (_by, changes, limit) => {
  // A set trigger replaces the current price as the basis: 45,000 × 1.01 = 45,450.
  const request = requestOf({ ...grid, ...changes, price: '50000' }, symbol);
  expect(request.open_position_buy_limit).toBe(limit);
});

// For 2,000 USDT, 500 are missing after the quote balance is used up, and 500 / 50,000 = 0.01 BTC.
test.each([
  ['1000', { base: '0', quote: '1000' }],
  ['2000', { base: '0.01', quote: '1500' }],
])('if both coins are invested, %s USDT uses the base coin only for the missing part', (invest, expected) => {
  // The balances are 1 BTC and 1,500 USDT.
  expect(splitBetweenCoins(invest, { base: '1', quote: '1500' }, { price: '50000', symbol })).toEqual(
    expected,
  );
});

test('rejects arithmetic levels whose profit at the current price is below the fees', () => {
  // Steps of 0.6% of 40,000 are 0.06% of 400,000, which is less than the fees of two trades.
  const market = { price: '400000', fee: '0.001' };
  // Geometric levels keep the full 0.6% at any price.
  expect(feeLossProblem(grid, market)).toBeUndefined();
  expect(feeLossProblem({ ...grid, gridType: 'arithmetic' }, market)).toBe('bot_profit_below_fees');
  // Here the factor is 40,000 / 50,000 = 0.8, so 0.48% remains, more than the 0.2% for two trades.
  expect(feeLossProblem({ ...grid, gridType: 'arithmetic' }, { ...market, price: '50000' })).toBeUndefined();
});
