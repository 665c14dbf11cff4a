import { expect, test } from 'vitest';
import { gridForTests } from '@/bot/grid/gridForTests';
import { type LoanGridForm, loanGridLiquidationPrice } from './loanGridForm';
import { getCreateOrderRequest } from './request';

/** A grid with the levels 100, 150 and 200, which starts at 150. */
const form: LoanGridForm = {
  ...gridForTests,
  botType: 'gridLeverage',
  invest: '500',
  leverageRate: 2,
};

// The result is the investment in the request, or the id of the error text.
test.each<[Partial<LoanGridForm>, string]>([
  // Long grids can't start at the upper end, and short ones not at the lower end.
  [{}, '500'],
  [{ currentPrice: 100 }, '500'],
  [{ currentPrice: 200 }, 'grid_error_current_price_not_in_range'],
  [{ triggerPrice: '200' }, 'grid_error_triggle_price_not_in_range'],
  // A trigger price of 0 counts as none, so the current price decides.
  [{ triggerPrice: '0', currentPrice: 200 }, 'grid_error_current_price_not_in_range'],
  [{ trend: 'short', currentPrice: 100 }, 'grid_error_current_price_not_in_range'],
  // The grid is liquidated at 62.5, so a lower stop-loss would have no effect.
  [{ stopLostPrice: '63' }, '500'],
  [{ stopLostPrice: '62' }, 'running_liquidation_before_stop'],
])('a form with %j results in %s', (change, result) => {
  const resultOf = () => {
    try {
      return getCreateOrderRequest({ ...form, ...change }).quote_total_investment;
    } catch (error) {
      return (error as { message: string }).message;
    }
  };
  expect(resultOf()).toBe(result);
});

// At the start, a grid holds coins worth 150 for its sell order at 200, and money for its buy order at 100. For each coin of the order
// size, that is 250 dollars.
test.each<[string, Partial<LoanGridForm>, string]>([
  // The funds are 500 dollars and a loan of 500: 1,000 / 250 = 4 coins per order. After the purchase at 100, the grid has 8 coins.
  // At 62.5, they equal the debt of 500 dollars.
  ['with half of the funds borrowed', {}, '62.5'],
  // The funds are 5 coins and a loan of 5, worth 1,500 dollars: 1,500 / 250 = 6 coins per order. After the sale at 200, the grid has
  // 6 * 100 + 6 * 200 = 1,800 dollars. At 360, they just buy back the 5 coins of the loan.
  ['short with borrowed coins', { trend: 'short', earnCoin: 'BTC', invest: '5' }, '360'],
  // The collateral is 2 coins, worth 300 dollars. The grid only trades the loan of 1,000 dollars, with 4 coins per order. After the
  // purchase at 100, it has 8 coins. With the collateral, these 10 coins just equal the loan.
  [
    'with coins as collateral',
    { botType: 'gridLoan', earnCoin: 'BTC', invest: '2', leverageRate: '3.3333333333' },
    '100',
  ],
  ['without a loan', { leverageRate: 1 }, 'never'],
  ['without a price', { currentPrice: '' }, 'unknown'],
  ['without an investment', { invest: '' }, 'unknown'],
])('calculates the liquidation price of a grid %s', (_what, change, price) => {
  const result = loanGridLiquidationPrice({ ...form, ...change });
  expect(typeof result === 'object' ? Number(result.at).toFixed(4) : result).toBe(
    Number(price) ? Number(price).toFixed(4) : price,
  );
});
