/*
 * Builds the requests to the signal host and reshapes their answers, so that callers get records
 * and lists with predictable fields. Each function returns an observable. Lists come in pages: the
 * `page_token` of one answer is passed to the next call. Strategy records go through
 * `withTextProperties`, and alerts through `withAge`, before they reach the caller.
 */
import { defer, map, type Observable } from 'rxjs';
import { cursorOf, type Data, dataOf, recordsOf, timeOf } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { AuthType } from '@/network/request/AuthType';
import {
  type Fields,
  hosts,
  omitEmptyFields,
  queryWithBody,
  sendChange,
  sendQuery,
} from '@/network/request/requests';
import { toText } from '@/network/values';

// Requests for signals of the exchange and of experts.

const withoutAuth = { authType: AuthType.None };
/**
 * A function and not a constant, so `hosts()` is read for every request and a changed host takes
 * effect.
 */
const url = (rest = '') => `${hosts().signalHost}/signal/${rest}`;
/**
 * `expertUrl('2', 'alert/')` ends in `/signal/kol_signal/2/alert/`. The slash after the id is
 * there even without `rest`.
 */
export const expertUrl = (id: string, rest = '') => url(`kol_signal/${id}/${rest}`);

export const queryMultiCoinsSignalList = (
  hm_order_type: string,
  symbols: readonly string[],
  areAllSymbols = false,
  signal_type?: string,
) =>
  queryWithBody(
    url('multi_list'),
    { hm_order_type, symbols, filter_option_all_symbols: areAllSymbols, ...omitEmptyFields({ signal_type }) },
    { authType: AuthType.Access },
  ).pipe(map(dataOf));

/**
 * Copies the record and replaces only `properties`, so the other fields pass through as the server
 * sent them.
 */
const withTextProperties = (response: unknown): Data => {
  const record = dataOf(response);
  return { ...record, properties: toText(record.properties) };
};

export const queryKolStrategy = (
  lang?: string,
  page_token?: string,
  condition?: string,
  category?: string,
  enable_all_period?: string,
  isOfUser = false,
) =>
  sendQuery(
    url('kol_signal/'),
    omitEmptyFields({ lang, page_token, condition, category, enable_all_period }),
    isOfUser ? { needBearer: false } : withoutAuth,
  ).pipe(
    map((response) => ({
      page_token: cursorOf(dataOf(response).page_token),
      signals: recordsOf(dataOf(response).signals).map(withTextProperties),
    })),
  );

/** Signals created by the user. */
export const queryUserSignalList = (query: Fields = {}) =>
  sendQuery(`${hosts().signalHost}/user_signal/`, query).pipe(
    map((response) =>
      recordsOf(Array.isArray(response) ? response : dataOf(response).signals).map(withTextProperties),
    ),
  );

export const queryKolStrategyDetail = (id: string, lang: string, enable_all_period?: string) =>
  sendQuery(expertUrl(id), { lang, ...omitEmptyFields({ enable_all_period }) }, withoutAuth).pipe(
    map(withTextProperties),
  );

/**
 * The difference is absolute: 25 hours before or after `time` gives true, 23 hours false, and
 * exactly 24 hours false too.
 */
export const withAge = (response: unknown, time: number) => {
  const alert = dataOf(response);
  return { ...alert, is24HourAgo: Math.abs(timeOf(alert.time) - time) > day };
};

/**
 * `defer` runs its function for each subscription, so a repeated one reads the clock anew instead
 * of reusing an old time.
 */
export const queryKolStrategySignals = (id: string, page_token?: string): Observable<Data> =>
  defer(() => {
    // One moment for the whole page, taken before the request, so the time the answer takes
    // doesn't change an alert's age.
    const requestedAt = now();
    return sendQuery(expertUrl(id, 'alert/'), omitEmptyFields({ page_token })).pipe(
      map((response) => ({
        ...dataOf(response),
        page_token: cursorOf(dataOf(response).page_token),
        alerts: recordsOf(dataOf(response).alerts).map((alert) => withAge(alert, requestedAt)),
      })),
    );
  });

export const queryStrategyPerformance = (id: string, period: string) =>
  sendQuery(expertUrl(id, 'performance/'), { period }, withoutAuth).pipe(
    map((response) => {
      const { kol_signal_id, period: returnedPeriod, values } = dataOf(response);
      // The list is nested in the answer as `values.data`, and this lifts it up one level.
      return { kol_signal_id, period: returnedPeriod, values: dataOf(values).data };
    }),
  );

/** Subscribed pairs of a strategy, and the end of the subscription. */
export const queryStrategySubscriptionInfo = (id: string) =>
  sendQuery(expertUrl(id, 'subscription/')).pipe(map(dataOf));

/** Sets the pairs of a strategy for which the user gets alerts. */
export const updateSubscribeStrategySignals = (
  id: string,
  pairs: readonly { base: string; quote: string }[],
  once?: string,
) => sendChange(expertUrl(id, 'subscription/'), { symbols: pairs }, { once });
