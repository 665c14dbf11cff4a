/*
 * Asks the signal host for trading signals and expert strategies, and changes which pairs a user
 * follows. Addresses are built by two small helpers, and the shared request functions do the
 * sending. Answers are reshaped on the way back: lists are read as records, properties become
 * text, and alerts are marked by age.
 */
import { defer, map, type Observable } from 'rxjs';
import { now } from '@/network/clock/now';
import { AuthType } from '@/network/request/AuthType';
import { isRecord, toText } from '@/network/values';
import { type Data, recordsOf } from './orders/fields';
import { question, askWithBody, sendChange, type Fields, given, hosts } from './requests';

// Signals of the exchange, and those that experts publish.

const openly = { authType: AuthType.None };
/**
 * The host is read at each call, not once when the module loads.
 */
const url = (rest = '') => `${hosts().signalHost}/signal/${rest}`;
export const expertUrl = (id: string, rest = '') => url(`kol_signal/${id}/${rest}`);

export const queryMultiCoinsSignalList = (
  hm_order_type: string,
  symbols: readonly string[],
  areAllSymbols = false,
  signal_type?: string,
) =>
  askWithBody<Data>(
    url('multi_list'),
    { hm_order_type, symbols, filter_option_all_symbols: areAllSymbols, ...given({ signal_type }) },
    { authType: AuthType.Access },
  );

/**
 * Used for lists and single strategies alike, so that properties has the same form in both.
 */
const withTextProperties = (record: Data): Data => ({ ...record, properties: toText(record.properties) });

/**
 * Strategies are asked for without authentication unless the user's own are wanted; that request
 * leaves the authentication type at its default and sets needBearer to false.
 */
export const queryKolStrategy = (
  lang?: string,
  page_token?: string,
  condition?: string,
  category?: string,
  enable_all_period?: string,
  isOfUser = false,
) =>
  question<Data>(
    url('kol_signal/'),
    given({ lang, page_token, condition, category, enable_all_period }),
    isOfUser ? { needBearer: false } : openly,
  ).pipe(
    map((data) => ({
      page_token: data.page_token,
      signals: recordsOf(data.signals).map(withTextProperties),
    })),
  );

/** The signals that the user has made. */
export const queryUserSignalList = (query: Fields = {}) =>
  question<unknown>(`${hosts().signalHost}/user_signal/`, query).pipe(
    map((data) => recordsOf(isRecord(data) ? data.signals : data).map(withTextProperties)),
  );

export const queryKolStrategyDetail = (id: string, lang: string, enable_all_period?: string) =>
  question<Data>(expertUrl(id), { lang, ...given({ enable_all_period }) }, openly).pipe(
    map(withTextProperties),
  );

const day = 86_400_000;
/**
 * Times are in milliseconds. An alert 90,000,000 away from the given time is marked, one exactly
 * 86,400,000 away is not. The distance counts in both directions, and a time that can't be read as
 * a number gives NaN and so false.
 */
export const withAge = (alert: Data, time: number) => ({
  ...alert,
  is24HourAgo: Math.abs(Number(alert.time) - time) > day,
});

export const queryKolStrategySignals = (id: string, page_token?: string): Observable<Data> =>
  defer(() => {
    // Taken at each subscription, so asking again measures age afresh, and all alerts of one
    // answer are held against the same moment.
    const askedAt = now();
    return question<Data>(expertUrl(id, 'alert/'), given({ page_token })).pipe(
      map((data) => ({ ...data, alerts: recordsOf(data.alerts).map((alert) => withAge(alert, askedAt)) })),
    );
  });

/**
 * The period returned is the one the answer names, not the one asked for. The values are unwrapped
 * from their data field, and are undefined when the answer has no such record.
 */
export const queryStrategyPerformance = (id: string, period: string) =>
  question<Data>(expertUrl(id, 'performance/'), { period }, openly).pipe(
    map(({ kol_signal_id, period: told, values }) => ({
      kol_signal_id,
      period: told,
      values: isRecord(values) ? values.data : undefined,
    })),
  );

/** Which pairs of a strategy the user follows, and until when. */
export const queryStrategySubscriptionInfo = (id: string) => question<Data>(expertUrl(id, 'subscription/'));

/** Chooses the pairs of a strategy whose alerts the user gets. */
export const updateSubscribeStrategySignals = (
  id: string,
  pairs: readonly { base: string; quote: string }[],
  once?: string,
) => sendChange<Data>(expertUrl(id, 'subscription/'), { symbols: pairs }, { once });
