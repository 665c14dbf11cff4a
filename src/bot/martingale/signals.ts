import { map } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { queryMultiCoinsSignalList } from '@/community/strategies/marketSignalRequests';
import { toOptionalText, toRecordList } from '@/network/answer/fields';
import { hour } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { isRecord } from '@/network/values';

/** What starts the next round of a martingale, as sent to the server. Not related to the signals that smart copies follow. */
export interface RoundSignal {
  /** "immediately", "time_lapse", "manual", or the `type` of a `MarketSignal`. */
  signal_type: string;
  signal_param: Record<string, unknown>;
}

export const startImmediately: RoundSignal = { signal_type: 'immediately', signal_param: {} };
export const startAfterDelay = (seconds: string): RoundSignal => ({
  signal_type: 'time_lapse',
  signal_param: { time: seconds },
});
/** The user starts each round. */
export const startManually: RoundSignal = { signal_type: 'manual', signal_param: {} };

export const delaySecondsOf = ({ signal_param }: RoundSignal): string =>
  toOptionalText(signal_param.time) ?? '';
/** The server can omit the duration of a time signal. */
export const isDelayUnknown = (signal: RoundSignal): boolean =>
  signal.signal_type === 'time_lapse' && !(Number(delaySecondsOf(signal)) > 0);

/** A market signal that can start a round. */
export interface MarketSignal {
  type: string;
  name: string;
  description: string;
}

/** Available market signals for some pairs (such as "BTC_USDT"), in the user's language. */
export const marketSignals = (pairs: readonly string[]): ServerQuery<MarketSignal[]> => ({
  key: ['martingaleSignals', localeData.read().locale, ...pairs],
  queryFn: () =>
    queryMultiCoinsSignalList(ExchangeOrderType.martingale, pairs).pipe(
      map(({ signals }) =>
        toRecordList(signals).flatMap(({ signal_type, lang }) => {
          const type = toOptionalText(signal_type);
          if (type === undefined || !isRecord(lang)) return [];
          return [
            {
              type,
              name: toOptionalText(lang.name) ?? type,
              description: toOptionalText(lang.description) ?? '',
            },
          ];
        }),
      ),
    ),
  staleTime: hour,
});

/** Display name of a signal. `availableSignals`: required for the names of market signals. */
export const roundSignalName = (
  signal: RoundSignal,
  availableSignals: readonly MarketSignal[] = [],
): string => {
  if (signal.signal_type === startManually.signal_type) return $st('bot.mtg.futures.signal.handle.title');
  if (isDelayUnknown(signal)) return $st('martingale_signal_wait');
  if (signal.signal_type === 'time_lapse')
    return $st('martingale_signal_time_lapse_with_unit', { time: delaySecondsOf(signal) });
  if (signal.signal_type === startImmediately.signal_type) return $st('martingale_signal_immediately');
  return availableSignals.find(({ type }) => type === signal.signal_type)?.name ?? signal.signal_type;
};
