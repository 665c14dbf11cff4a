import { defer, map, type Observable } from 'rxjs';
import { type Data, toPageCursor, toRecordList, toRecordOrEmpty, toTimestamp } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { AuthType } from '@/network/request/AuthType';
import {
  type Fields,
  hosts,
  omitEmptyFields,
  rawToken,
  sendChange,
  sendQuery,
} from '@/network/request/requests';
import { toText } from '@/network/values';

// Requests for strategies and their signals. Experts publish strategies, which emit signals: advice to buy or sell. The servers
// call a strategy "signal", and its signals "alerts". Elsewhere in the app, alerts are notifications.

const withoutAuth = { authType: AuthType.None };
const strategiesUrl = () => `${hosts().signalHost}/signal/kol_signal/`;
export const strategyUrl = (id: string, path = '') => `${strategiesUrl()}${id}/${path}`;

/** `properties` are JSON, which some responses contain as an object. The parsers of strategies expect a text. */
const toStrategyRecord = (response: unknown): Data => {
  const record = toRecordOrEmpty(response);
  return { ...record, properties: toText(record.properties) };
};
const toStrategyRecords = (list: unknown): Data[] => toRecordList(list).map(toStrategyRecord);

/**
 * Strategies of all experts, page by page, in the field `signals`. `enable_all_period`: "1" includes the performance data of all periods.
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
    strategiesUrl(),
    omitEmptyFields({ lang, page_token, condition, category, enable_all_period }),
    isAuthorized ? rawToken : withoutAuth,
  ).pipe(
    map((response) => {
      const { page_token: nextPage, signals: strategies } = toRecordOrEmpty(response);
      return { page_token: toPageCursor(nextPage), signals: toStrategyRecords(strategies) };
    }),
  );

/** Strategies that the user has created, not those of experts. */
export const queryUserSignalList = (query: Fields = {}) =>
  sendQuery(`${hosts().signalHost}/user_signal/`, query).pipe(
    map((response) => {
      const strategies: unknown = Array.isArray(response) ? response : toRecordOrEmpty(response).signals;
      return toStrategyRecords(strategies);
    }),
  );

export const queryKolStrategyDetail = (id: string, lang: string, enable_all_period?: string) =>
  sendQuery(strategyUrl(id), { lang, ...omitEmptyFields({ enable_all_period }) }, withoutAuth).pipe(
    map(toStrategyRecord),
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
    return sendQuery(strategyUrl(id, 'alert/'), omitEmptyFields({ page_token })).pipe(
      map((response) => ({
        ...toRecordOrEmpty(response),
        page_token: toPageCursor(toRecordOrEmpty(response).page_token),
        alerts: toRecordList(toRecordOrEmpty(response).alerts).map((signal) => withAge(signal, requestedAt)),
      })),
    );
  });

/** Values of a strategy over time. `period` is a number of days. */
export const queryStrategyPerformance = (id: string, period: string) =>
  sendQuery(strategyUrl(id, 'performance/'), { period }, withoutAuth).pipe(
    map((response) => {
      const { kol_signal_id, period: returnedPeriod, values } = toRecordOrEmpty(response);
      return { kol_signal_id, period: returnedPeriod, values: toRecordOrEmpty(values).data };
    }),
  );

/** Subscribed pairs of a strategy, and the end of the subscription. */
export const queryStrategySubscriptionInfo = (id: string) =>
  sendQuery(strategyUrl(id, 'subscription/')).pipe(map(toRecordOrEmpty));

/** Sets the pairs for which the user is notified about a strategy's signals. */
export const updateSubscribeStrategySignals = (
  id: string,
  pairs: readonly { base: string; quote: string }[],
  requestId?: string,
) => sendChange(strategyUrl(id, 'subscription/'), { symbols: pairs }, { once: requestId });
