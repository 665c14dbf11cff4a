import { defer, map, type Observable } from 'rxjs';
import { cursorOf, type Data, dataOf, recordsOf, timeOf } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { askWithBody, type Fields, given, hosts, question, sendChange } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { toText } from '@/network/values';

// Signals of the exchange, and those that experts publish.

const openly = { authType: AuthType.None };
const url = (rest = '') => `${hosts().signalHost}/signal/${rest}`;
export const expertUrl = (id: string, rest = '') => url(`kol_signal/${id}/${rest}`);

export const queryMultiCoinsSignalList = (
  hm_order_type: string,
  symbols: readonly string[],
  areAllSymbols = false,
  signal_type?: string,
) =>
  askWithBody(
    url('multi_list'),
    { hm_order_type, symbols, filter_option_all_symbols: areAllSymbols, ...given({ signal_type }) },
    { authType: AuthType.Access },
  ).pipe(map(dataOf));

const withTextProperties = (answer: unknown): Data => {
  const record = dataOf(answer);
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
  question(
    url('kol_signal/'),
    given({ lang, page_token, condition, category, enable_all_period }),
    isOfUser ? { needBearer: false } : openly,
  ).pipe(
    map((answer) => ({
      page_token: cursorOf(dataOf(answer).page_token),
      signals: recordsOf(dataOf(answer).signals).map(withTextProperties),
    })),
  );

/** The signals that the user has made. */
export const queryUserSignalList = (query: Fields = {}) =>
  question(`${hosts().signalHost}/user_signal/`, query).pipe(
    map((answer) =>
      recordsOf(Array.isArray(answer) ? answer : dataOf(answer).signals).map(withTextProperties),
    ),
  );

export const queryKolStrategyDetail = (id: string, lang: string, enable_all_period?: string) =>
  question(expertUrl(id), { lang, ...given({ enable_all_period }) }, openly).pipe(map(withTextProperties));

export const withAge = (answer: unknown, time: number) => {
  const alert = dataOf(answer);
  return { ...alert, is24HourAgo: Math.abs(timeOf(alert.time) - time) > day };
};

export const queryKolStrategySignals = (id: string, page_token?: string): Observable<Data> =>
  defer(() => {
    const askedAt = now();
    return question(expertUrl(id, 'alert/'), given({ page_token })).pipe(
      map((answer) => ({
        ...dataOf(answer),
        page_token: cursorOf(dataOf(answer).page_token),
        alerts: recordsOf(dataOf(answer).alerts).map((alert) => withAge(alert, askedAt)),
      })),
    );
  });

export const queryStrategyPerformance = (id: string, period: string) =>
  question(expertUrl(id, 'performance/'), { period }, openly).pipe(
    map((answer) => {
      const { kol_signal_id, period: told, values } = dataOf(answer);
      return { kol_signal_id, period: told, values: dataOf(values).data };
    }),
  );

/** Which pairs of a strategy the user follows, and until when. */
export const queryStrategySubscriptionInfo = (id: string) =>
  question(expertUrl(id, 'subscription/')).pipe(map(dataOf));

/** Chooses the pairs of a strategy whose alerts the user gets. */
export const updateSubscribeStrategySignals = (
  id: string,
  pairs: readonly { base: string; quote: string }[],
  once?: string,
) => sendChange(expertUrl(id, 'subscription/'), { symbols: pairs }, { once });
