import { expect, test } from 'vitest';
import { AppStore } from '../store/store';
import { ExchangeRate } from './exchangeRate';

const shown = () => AppStore.getState().exchangeRate;

test('values are shown in the chosen currency, and never under its sign without its rate', () => {
  ExchangeRate.choose('GBP');
  expect(shown()).toMatchObject({ currency: 'USD', exchangeRate: 1 });
  AppStore.dispatch({ type: 'exchange_rates_known', data: { USD: 1, GBP: 0.8 } });
  expect(shown()).toMatchObject({ currency: 'GBP', exchangeRate: 0.8 });
  ExchangeRate.onAppLocalChanged();
  expect(shown()).toMatchObject({ currency: 'GBP', exchangeRate: 0.8 });
  ExchangeRate.choose('USDT');
  expect(shown()).toMatchObject({ currency: 'USDT', exchangeRate: 1 });
  ExchangeRate.choose();
  expect(shown()).toMatchObject({ currency: 'USD', exchangeRate: 1 });
});
