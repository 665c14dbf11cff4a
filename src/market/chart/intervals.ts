import type { Translate } from '@/base/texts/translate';
import { day, hour, minute, second, week } from '@/network/clock/spans';
import { Interval } from './Interval';

interface IntervalDefinition {
  /** Text of its tab. */
  text: (st: Translate) => string;
  /** Server code and length in milliseconds of one candle. Undefined for intervals that are only a time span of line charts. */
  candles?: { code: string; length: number };
  /** Whether users can choose it for candle charts. */
  isOffered: boolean;
}

// 28 days, so that going back by one length never skips a month.
const lengths = { second, minute, hour, day, week, month: 28 * day };

const candleInterval = (count: number, unit: keyof typeof lengths, code: string): IntervalDefinition => ({
  text: (st) => st(`trading_view_interval_tab_${unit}`, { interval: count }),
  candles: { code, length: count * lengths[unit] },
  isOffered: true,
});

export const intervals: Record<Interval, IntervalDefinition> = {
  // These two are line charts, which connect the closing prices of short candles.
  [Interval.latestTrade]: {
    text: (st) => st('trading_view_interval_tab_latestTrade'),
    candles: { code: '1s', length: second },
    isOffered: false,
  },
  [Interval.time]: {
    text: (st) => st('trading_view_interval_tab_time'),
    candles: { code: '1m', length: minute },
    isOffered: false,
  },
  // Not offered, as the server has no candles of one second. `latestTrade` builds them from single trades.
  [Interval.second]: { ...candleInterval(1, 'second', '1s'), isOffered: false },
  [Interval.minute]: candleInterval(1, 'minute', '1m'),
  [Interval.minute_3]: candleInterval(3, 'minute', '3m'),
  [Interval.minute_5]: candleInterval(5, 'minute', '5m'),
  [Interval.minute_15]: candleInterval(15, 'minute', '15m'),
  [Interval.minute_30]: candleInterval(30, 'minute', '30m'),
  [Interval.hour]: candleInterval(1, 'hour', '1h'),
  [Interval.hour_2]: candleInterval(2, 'hour', '2h'),
  [Interval.hour_4]: candleInterval(4, 'hour', '4h'),
  [Interval.hour_6]: candleInterval(6, 'hour', '6h'),
  [Interval.hour_8]: candleInterval(8, 'hour', '8h'),
  [Interval.hour_12]: candleInterval(12, 'hour', '12h'),
  [Interval.day]: candleInterval(1, 'day', '1d'),
  [Interval.day_7]: candleInterval(1, 'week', '7d'),
  [Interval.month]: candleInterval(1, 'month', '30d'),
  [Interval.year]: {
    text: (st) => st('trading_view_interval_tab_year', { interval: 1 }),
    isOffered: false,
  },
  [Interval.all]: { text: (st) => st('trading_view_interval_tab_all'), isOffered: false },
};

/** Intervals for candle charts, shortest first. */
export const candleIntervals = Object.values(Interval).filter((interval) => intervals[interval].isOffered);
