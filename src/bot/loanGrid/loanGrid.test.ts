import { expect, test } from 'vitest';
import { gridForTests } from '../grid/gridForTests';
import { getCreateOrderRequest, type LoanGridForm, loanGridLiquidationPrice } from './request';

const form: LoanGridForm = {
  ...gridForTests,
  botType: 'gridLoan',
  earnInvest: '500',
  leverageRate: 2,
};

test.each<[Partial<LoanGridForm>, string]>([
  [{}, '500'],
  [{ currentPrice: 100 }, '500'],
  [{ currentPrice: 200 }, 'grid_error_current_price_not_in_range'],
  [{ triggerPrice: '200' }, 'grid_error_triggle_price_not_in_range'],
  [{ triggerPrice: '0', currentPrice: 200 }, 'grid_error_current_price_not_in_range'],
  [{ trend: 'short', currentPrice: 100 }, 'grid_error_current_price_not_in_range'],
])('a form with %j: %s', (change, told) => {
  const answer = () => {
    try {
      return getCreateOrderRequest({ ...form, ...change }).quote_total_investment;
    } catch (error) {
      return (error as { message: string }).message;
    }
  };
  expect(answer()).toBe(told);
});

test('half of it borrowed, it is closed at the price where its coins are worth the debt', () => {
  expect(loanGridLiquidationPrice(form)).toBe('62.5');
  expect(loanGridLiquidationPrice({ ...form, currentPrice: '' })).toBeUndefined();
});
