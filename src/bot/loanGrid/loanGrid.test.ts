import { expect, test } from 'vitest';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getCreateOrderRequest, type LoanGridForm, loanGridLiquidationPrice } from './request';

const form: LoanGridForm = {
  botType: 'gridLoan',
  symbol: { base: 'BTC', quote: 'USDT', precision: 2, amount: 4 } as ExchangeSymbol,
  top: '200',
  bottom: '100',
  count: '3',
  gridType: 'arithmetic',
  trend: 'long',
  earnCoin: 'USDT',
  invest: '1000',
  earnInvest: '500',
  currentPrice: 150,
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
