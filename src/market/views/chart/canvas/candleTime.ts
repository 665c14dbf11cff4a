import { fromUtcDay } from '@/network/date/days';
import type { DateFormat } from '@/network/date/formats';

/** The servers' name of a month. */
export const month = '30d';

/**
 * When a candle began, and how that is written; `isShort` for the axis below the chart. Candles of a day and longer begin with a
 * day of the servers: west of London, its midnight would name the day before.
 */
export const candleTimeOf = (time: number, interval: string, isShort = false): [number, DateFormat] => {
  if (interval.endsWith('d')) return [fromUtcDay(time), interval === month ? 'YEAR_MONTH' : 'YEAR_DAY'];
  if (interval.endsWith('s')) return [time, 'HOUR_SECOND'];
  return [time, isShort ? 'MONTH_MINUTE' : 'YEAR_MINUTE'];
};
