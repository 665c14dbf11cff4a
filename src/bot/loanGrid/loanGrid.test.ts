import { expect, test } from 'vitest';
import { gridForTests } from '@/bot/grid/gridForTests';
import { getCreateOrderRequest, type LoanGridForm, loanGridLiquidationPrice } from './request';

const form: LoanGridForm = {
  ...gridForTests,
  botType: 'gridLeverage',
  invest: '500',
  leverageRate: 2,
};

test.each<[Partial<LoanGridForm>, string]>([
  [{}, '500'],
  [{ currentPrice: 100 }, '500'],
  [{ currentPrice: 200 }, 'grid_error_current_price_not_in_range'],
  [{ triggerPrice: '200' }, 'grid_error_triggle_price_not_in_range'],
  [{ triggerPrice: '0', currentPrice: 200 }, 'grid_error_current_price_not_in_range'],
  [{ trend: 'short', currentPrice: 100 }, 'grid_error_current_price_not_in_range'],
  // Its debt ends it at 62.5: a lower stop-loss would never come.
  [{ stopLostPrice: '63' }, '500'],
  [{ stopLostPrice: '62' }, 'running_liquidation_before_stop'],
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

test.each<[string, Partial<LoanGridForm>, string]>([
  // 8 coins are worth the 500 dollars that it owes.
  ['half of it borrowed', {}, '62.5'],
  // It owes 4 coins, and has 480 + 960 dollars above 200.
  ['borrowed coins that it sells', { trend: 'short', earnCoin: 'BTC', invest: '4' }, '360'],
  // The loan of 1,000 buys 8 coins; 2 more are the margin.
  [
    'a loan on coins',
    { botType: 'gridLoan', earnCoin: 'BTC', invest: '2', leverageRate: '3.3333333333' },
    '100',
  ],
  ['nothing borrowed', { leverageRate: 1 }, 'never'],
  ['no price yet', { currentPrice: '' }, 'unknown'],
  ['no money yet', { invest: '' }, 'unknown'],
])('%s: it is closed where it can just pay its debt', (_what, change, price) => {
  const told = loanGridLiquidationPrice({ ...form, ...change });
  expect(typeof told === 'object' ? Number(told.at).toFixed(4) : told).toBe(
    Number(price) ? Number(price).toFixed(4) : price,
  );
});
