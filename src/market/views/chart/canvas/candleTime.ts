import { getTimeSpan } from '@/market/chart/klineInterval';
import { fromUtcDay } from '@/network/date/days';
import type { DateFormat } from '@/network/date/formats';

/** Server code of the interval of one month. */
export const month = '30d';

/** End of the candle that starts at `start`, both in milliseconds. */
export const candleEndOf = (start: number, interval: string): number => {
  const date = new Date(start);
  // `getTimeSpan` only uses `rest`, the server code. Its type also requires `ws`.
  return interval === month
    ? Date.UTC(date.getUTCFullYear(), date.getUTCMonth() + 1)
    : start + getTimeSpan({ rest: interval, ws: interval });
};

/**
 * Start time of a candle and its date format. `isShort`: for the time axis. Candles of a day and longer start at midnight UTC,
 * which is converted, as it would show the previous day west of London.
 */
export const candleTimeOf = (time: number, interval: string, isShort = false): [number, DateFormat] => {
  if (interval.endsWith('d')) return [fromUtcDay(time), interval === month ? 'YEAR_MONTH' : 'YEAR_DAY'];
  if (interval.endsWith('s')) return [time, 'HOUR_SECOND'];
  return [time, isShort ? 'MONTH_MINUTE' : 'YEAR_MINUTE'];
};
