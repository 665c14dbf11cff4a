import {
  catchError,
  EMPTY,
  exhaustMap,
  filter,
  ignoreElements,
  map,
  type Observable,
  tap,
  timer,
} from 'rxjs';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { type Action, actionName, defineSlice, dispatch, isAction, runEffect } from '@/base/store/store';
import { useSlice } from '@/base/store/useSlice';
import { LANGUAGE_LOADED } from '@/base/texts/localeData';
import { toNumberOrNaN } from '@/network/answer/fields';
import { requestWithCache } from '@/network/cache/requestWithCache';
import { isRecent } from '@/network/clock/isRecent';
import { hour, minute } from '@/network/clock/spans';
import { staticFile } from '@/network/host/staticFile';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/build/constants';
import { languages } from '@/platform/build/languages';

/** Amount of each currency per US dollar. */
type Rates = Readonly<Record<string, number>>;

interface ExchangeRateState {
  /** Currency in which values are shown. */
  currency: string;
  /** Amount of that currency per US dollar. */
  exchangeRate: number;
  rates: Rates;
  /** The user's choice, if any. */
  chosen?: string;
}

const RATES_KNOWN = actionName<Rates>('exchange_rates_known');
const CURRENCY_CHOSEN = actionName<string | undefined>('exchange_rate_currency_chosen');
const LANGUAGE_CHANGED = actionName('exchange_rate_language_changed');

/** Chooses the currency. Without a rate, values stay in US dollars, so that no sign is shown next to a wrong number. */
const selectCurrency = (rates: Rates, chosen?: string): ExchangeRateState => {
  // Users can also choose USDT, which counts as a dollar.
  const known: Rates = { USDT: 1, ...rates };
  const wanted = [chosen, languages[Constants.locale]?.currency];
  const currency = wanted.find((name) => name !== undefined && known[name]) ?? 'USD';
  return { currency, exchangeRate: known[currency] ?? 1, rates, chosen };
};

const exchangeRate = defineSlice<ExchangeRateState>(
  'exchangeRate',
  { currency: 'USD', exchangeRate: 1, rates: { USD: 1 } },
  (state, action) => {
    if (isAction(action, RATES_KNOWN)) return selectCurrency(action.data, state.chosen);
    if (isAction(action, CURRENCY_CHOSEN)) return selectCurrency(state.rates, action.data);
    return isAction(action, LANGUAGE_CHANGED) ? selectCurrency(state.rates, state.chosen) : state;
  },
);

export const useExchangeRate = () => useSlice(exchangeRate);

const readRates = (file: unknown): Rates => {
  if (!isRecord(file) || !isRecord(file.rates)) throw new Error('The exchange rates are no record.');
  const known = Object.entries(file.rates)
    .map(([currency, rate]) => [currency, toNumberOrNaN(rate)] as const)
    .filter(([, rate]) => rate > 0);
  return { ...Object.fromEntries(known), USD: 1 };
};

const toAction = (rates: Rates): Action => ({ type: RATES_KNOWN, data: rates });

/**
 * Updates the rates every hour. The interval is checked every minute, as timers pause while the phone sleeps. After an error, the
 * last rates stay in use.
 */
const epic = (): Observable<Action> => {
  let updatedAt = -Infinity;
  return timer(0, minute).pipe(
    filter(() => !isRecent(updatedAt, hour)),
    exhaustMap(() =>
      requestWithCache(
        LocalStorageKey.KEY_EXCHANGE_RATES,
        // The stored rates apply until the new ones arrive.
        (rates) => dispatch(RATES_KNOWN, rates),
        Network.getCDN(staticFile('exchange_rates')).pipe(map(readRates)),
      ).pipe(
        tap(() => {
          updatedAt = Date.now();
        }),
        catchError(() => EMPTY),
      ),
    ),
    map(toAction),
  );
};

/** Currency and exchange rate of all values. */
export const ExchangeRate = {
  epic,
  onAppLocalChanged: () => dispatch(LANGUAGE_CHANGED),
  /** Without an argument, uses the currency of the app's language. */
  choose: (currency?: string) => {
    if (currency !== exchangeRate.read().chosen) dispatch(CURRENCY_CHOSEN, currency);
  },
};

const followLanguage = (actions: Observable<Action>) =>
  actions.pipe(
    filter((action) => isAction(action, LANGUAGE_LOADED)),
    tap(ExchangeRate.onAppLocalChanged),
    ignoreElements(),
  );

export const startExchangeRate = () => {
  runEffect(followLanguage);
  runEffect(epic);
};
