import type { Translate } from '@/base/texts/translate';
import { day, hour, minute, second, week } from '@/network/clock/spans';
import { Interval } from './Interval';

interface IntervalTerms {
  /** On its tab. */
  text: (st: Translate) => string;
  /** What is drawn, as the servers name it, and how many milliseconds each lasts; a span of time has no candles of its own. */
  candles?: { code: string; length: number };
  /** Users choose it for candle charts. */
  isOffered: boolean;
}

// The shortest month: stepping back by it never skips one.
const lengths = { second, minute, hour, day, week, month: 28 * day };

const candlesOf = (count: number, unit: keyof typeof lengths, code: string): IntervalTerms => ({
  text: (st) => st(`trading_view_interval_tab_${unit}`, { interval: count }),
  candles: { code, length: count * lengths[unit] },
  isOffered: true,
});

export const intervals: Record<Interval, IntervalTerms> = {
  // The plain lines are drawn through the closes of short candles.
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
  [Interval.second]: { ...candlesOf(1, 'second', '1s'), isOffered: false },
  [Interval.minute]: candlesOf(1, 'minute', '1m'),
  [Interval.minute_3]: candlesOf(3, 'minute', '3m'),
  [Interval.minute_5]: candlesOf(5, 'minute', '5m'),
  [Interval.minute_15]: candlesOf(15, 'minute', '15m'),
  [Interval.minute_30]: candlesOf(30, 'minute', '30m'),
  [Interval.hour]: candlesOf(1, 'hour', '1h'),
  [Interval.hour_2]: candlesOf(2, 'hour', '2h'),
  [Interval.hour_4]: candlesOf(4, 'hour', '4h'),
  [Interval.hour_6]: candlesOf(6, 'hour', '6h'),
  [Interval.hour_8]: candlesOf(8, 'hour', '8h'),
  [Interval.hour_12]: candlesOf(12, 'hour', '12h'),
  [Interval.day]: candlesOf(1, 'day', '1d'),
  [Interval.day_7]: candlesOf(1, 'week', '7d'),
  [Interval.month]: candlesOf(1, 'month', '30d'),
  [Interval.year]: {
    text: (st) => st('trading_view_interval_tab_year', { interval: 1 }),
    isOffered: false,
  },
  [Interval.all]: { text: (st) => st('trading_view_interval_tab_all'), isOffered: false },
};

/** What users can choose for candle charts, the shortest first. */
export const candleIntervals = Object.values(Interval).filter((interval) => intervals[interval].isOffered);
