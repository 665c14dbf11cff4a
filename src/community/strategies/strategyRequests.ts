import { defer, map, type Observable } from 'rxjs';
import { type Data, toPageCursor, toRecordList, toRecordOrEmpty, toTimestamp } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { AuthType } from '@/network/request/AuthType';
import {
  type Fields,
  hosts,
  omitEmptyFields,
  queryWithBody,
  rawToken,
  sendChange,
  sendQuery,
} from '@/network/request/requests';
import { toText } from '@/network/values';

// Requests for strategies and their signals. Experts publish strategies, which emit signals: advice to buy or sell. The servers
// have other names: a strategy is a "kol_signal", and its signals are "alerts". Elsewhere in the app, alerts are notifications.

const withoutAuth = { authType: AuthType.None };
const url = (path = '') => `${hosts().signalHost}/signal/${path}`;
export const expertUrl = (id: string, path = '') => url(`kol_signal/${id}/${path}`);

/**
 * Signals that can start rounds of a bot, by its type (such as "martingale") and its pairs. `areAllSymbols` selects all pairs
 * instead of `symbols`.
 */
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
  ).pipe(map(toRecordOrEmpty));

/** `properties` are JSON, which some responses contain as an object. The parsers of strategies expect a text. */
const withPropertiesAsText = (response: unknown): Data => {
  const record = toRecordOrEmpty(response);
  return { ...record, properties: toText(record.properties) };
};

/**
 * Strategies of all experts, page by page. `enable_all_period`: "1" includes the performance data of all periods.
 * `isAuthorized` sends the user's access token. No page uses `condition`, `category` or `isAuthorized` at present.
 */
export const queryKolStrategy = (
  lang?: string,
  page_token?: string,
  condition?: string,
  category?: string,
  enable_all_period?: string,
  isAuthorized = false,
) =>
  sendQuery(
    url('kol_signal/'),
    omitEmptyFields({ lang, page_token, condition, category, enable_all_period }),
    isAuthorized ? rawToken : withoutAuth,
  ).pipe(
    map((response) => ({
      page_token: toPageCursor(toRecordOrEmpty(response).page_token),
      signals: toRecordList(toRecordOrEmpty(response).signals).map(withPropertiesAsText),
    })),
  );

/** Strategies that the user has created, not those of experts. The servers call them signals. */
export const queryUserSignalList = (query: Fields = {}) =>
  sendQuery(`${hosts().signalHost}/user_signal/`, query).pipe(
    map((response) =>
      toRecordList(Array.isArray(response) ? response : toRecordOrEmpty(response).signals).map(
        withPropertiesAsText,
      ),
    ),
  );

export const queryKolStrategyDetail = (id: string, lang: string, enable_all_period?: string) =>
  sendQuery(expertUrl(id), { lang, ...omitEmptyFields({ enable_all_period }) }, withoutAuth).pipe(
    map(withPropertiesAsText),
  );

/** Adds whether a signal is older than 24 hours at the given time. */
export const withAge = (response: unknown, time: number) => {
  const signal = toRecordOrEmpty(response);
  return { ...signal, is24HourAgo: Math.abs(toTimestamp(signal.time) - time) > day };
};

/** Signals of a strategy, page by page, in the field `alerts`. */
export const queryKolStrategySignals = (id: string, page_token?: string): Observable<Data> =>
  defer(() => {
    const requestedAt = now();
    return sendQuery(expertUrl(id, 'alert/'), omitEmptyFields({ page_token })).pipe(
      map((response) => ({
        ...toRecordOrEmpty(response),
        page_token: toPageCursor(toRecordOrEmpty(response).page_token),
        alerts: toRecordList(toRecordOrEmpty(response).alerts).map((signal) => withAge(signal, requestedAt)),
      })),
    );
  });

/** Values of a strategy over time. `period` is a number of days. */
export const queryStrategyPerformance = (id: string, period: string) =>
  sendQuery(expertUrl(id, 'performance/'), { period }, withoutAuth).pipe(
    map((response) => {
      const { kol_signal_id, period: returnedPeriod, values } = toRecordOrEmpty(response);
      return { kol_signal_id, period: returnedPeriod, values: toRecordOrEmpty(values).data };
    }),
  );

/** Subscribed pairs of a strategy, and the end of the subscription. */
export const queryStrategySubscriptionInfo = (id: string) =>
  sendQuery(expertUrl(id, 'subscription/')).pipe(map(toRecordOrEmpty));

/** Sets the pairs for which the user is notified about a strategy's signals. */
export const updateSubscribeStrategySignals = (
  id: string,
  pairs: readonly { base: string; quote: string }[],
  requestId?: string,
) => sendChange(expertUrl(id, 'subscription/'), { symbols: pairs }, { once: requestId });
