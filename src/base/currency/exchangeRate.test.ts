import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AppStore } from '@/base/store/store';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { ExchangeRate } from './exchangeRate';

const shown = () => AppStore.getState().exchangeRate;

test('shows values in the chosen currency once its rate is known', () => {
  ExchangeRate.choose('GBP');
  // Values stay in US dollars until the rate of the chosen currency is known.
  expect(shown()).toMatchObject({ currency: 'USD', exchangeRate: 1 });
  AppStore.dispatch({ type: 'exchange_rates_known', data: { USD: 1, GBP: 0.8 } });
  expect(shown()).toMatchObject({ currency: 'GBP', exchangeRate: 0.8 });
  // A change of the app's language keeps the chosen currency.
  ExchangeRate.onAppLocalChanged();
  expect(shown()).toMatchObject({ currency: 'GBP', exchangeRate: 0.8 });
  ExchangeRate.choose('USDT');
  expect(shown()).toMatchObject({ currency: 'USDT', exchangeRate: 1 });
  // Without a choice, the currency of the app's language applies.
  ExchangeRate.choose();
  expect(shown()).toMatchObject({ currency: 'USD', exchangeRate: 1 });
});

test('requests rates once an hour, also after sleep, and repeats a failed request after a minute', () => {
  vi.useFakeTimers();
  setDependenciesForTests('http://localhost');
  const ask = vi.spyOn(Network, 'getCDN').mockReturnValueOnce(throwError(() => 'offline'));
  ask.mockReturnValue(of({ rates: { GBP: 0.8 } }));
  const reading = ExchangeRate.epic().subscribe();
  vi.advanceTimersByTime(minute);
  expect(ask).toHaveBeenCalledTimes(2);
  vi.advanceTimersByTime(59 * minute);
  expect(ask).toHaveBeenCalledTimes(2);
  vi.advanceTimersByTime(minute);
  expect(ask).toHaveBeenCalledTimes(3);
  // The phone sleeps for ten hours, in which no timer runs.
  vi.setSystemTime(Date.now() + 600 * minute);
  vi.advanceTimersByTime(minute);
  expect(ask).toHaveBeenCalledTimes(4);
  reading.unsubscribe();
  vi.useRealTimers();
});
