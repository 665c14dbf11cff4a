import { expect, test } from 'vitest';
import { gridForTests } from '@/bot/grid/gridForTests';
import { type LoanGridForm, loanGridLiquidationPrice } from './loanGridForm';
import { getCreateOrderRequest } from './request';

const form: LoanGridForm = {
  ...gridForTests,
  botType: 'gridLeverage',
  invest: '500',
  leverageRate: 2,
};

// The result is the investment in the request, or the id of the error text.
test.each<[Partial<LoanGridForm>, string]>([
  // The range is 100 to 200, and the price 150. Long grids can't start at the upper end, and short ones not at the lower end.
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

test.each<[string, Partial<LoanGridForm>, string]>([
  // The funds of 1,000 dollars buy 4 coins at 150 and 4 at 100. At 62.5, these 8 coins equal the debt of 500 dollars.
  ['with half of the funds borrowed', {}, '62.5'],
  // The debt is 4 coins. The grid has 480 dollars to buy at 100, and 4.8 coins that it sells at 200 for 960. At 360, these 1,440
  // dollars just buy back the 4 coins.
  ['short with borrowed coins', { trend: 'short', earnCoin: 'BTC', invest: '4' }, '360'],
  // The loan of 1,000 is 3.33 times the collateral of 2 coins at 150, and buys 8 coins. At 100, all 10 coins equal the loan.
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
