import { map } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { queryMultiCoinsSignalList } from '@/community/strategies/signals';
import { recordsOf, textOf } from '@/network/answer/fields';
import { hour } from '@/network/clock/spans';
import type { Question } from '@/network/query/cache';
import { isRecord } from '@/network/values';

/** When the next round of a martingale begins, as it travels. */
export interface Signal {
  signal_type: string;
  signal_param: Record<string, unknown>;
}

export const immediately: Signal = { signal_type: 'immediately', signal_param: {} };
export const timeLapse = (seconds: string): Signal => ({
  signal_type: 'time_lapse',
  signal_param: { time: seconds },
});
/** Its user opens each round. */
export const manual: Signal = { signal_type: 'manual', signal_param: {} };

export const secondsOf = ({ signal_param }: Signal): string => textOf(signal_param.time) ?? '';
/** Servers may tell that a bot waits, and not for how long. */
export const isPauseUnknown = (signal: Signal): boolean =>
  signal.signal_type === 'time_lapse' && !(Number(secondsOf(signal)) > 0);

/** A signal of the market for which a round can wait. */
export interface MarketSignal {
  type: string;
  name: string;
  description: string;
}

/** What the servers watch on some pairs ("BTC_USDT"), in the user's language. */
export const marketSignals = (pairs: readonly string[]): Question<MarketSignal[]> => ({
  key: ['martingaleSignals', localeData.read().locale, ...pairs],
  ask: () =>
    queryMultiCoinsSignalList(ExchangeOrderType.martingale, pairs).pipe(
      map(({ signals }) =>
        recordsOf(signals).flatMap(({ signal_type, lang }) => {
          const type = textOf(signal_type);
          if (type === undefined || !isRecord(lang)) return [];
          return [{ type, name: textOf(lang.name) ?? type, description: textOf(lang.description) ?? '' }];
        }),
      ),
    ),
  freshFor: hour,
});

/** How a signal is called. Of those of the market only their list knows the name. */
export const signalName = (signal: Signal, listed: readonly MarketSignal[] = []): string => {
  if (signal.signal_type === manual.signal_type) return $st('bot.mtg.futures.signal.handle.title');
  if (isPauseUnknown(signal)) return $st('martingale_signal_wait');
  if (signal.signal_type === 'time_lapse')
    return $st('martingale_signal_time_lapse_with_unit', { time: secondsOf(signal) });
  if (signal.signal_type === immediately.signal_type) return $st('martingale_signal_immediately');
  return listed.find(({ type }) => type === signal.signal_type)?.name ?? signal.signal_type;
};
