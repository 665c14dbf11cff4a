// Calculates the start times of simulated candles.

import { day, hour, minute } from '../core/spans';

const unitDurations: Record<string, number> = { s: 1000, m: minute, h: hour, d: day };
/** 1 January 1970 was a Thursday. */
const firstMonday = 4 * day;

const startOfMonth = (time: number) => {
  const date = new Date(time);
  return Date.UTC(date.getUTCFullYear(), date.getUTCMonth());
};

/** Start times of the candles of an interval. */
export interface CandleStarts {
  /** Start of the candle that contains a time. */
  startOf: (time: number) => number;
  /** Start of the next candle. */
  after: (start: number) => number;
}

const equalCandles = (length: number, offset = 0): CandleStarts => ({
  startOf: (time) => Math.floor((time - offset) / length) * length + offset,
  after: (start) => start + length,
});

/** The intervals "7d" and "30d" are calendar weeks, which start on Monday, and calendar months. */
const calendar: Record<string, CandleStarts | undefined> = {
  '7d': equalCandles(7 * day, firstMonday),
  '30d': { startOf: startOfMonth, after: (start) => startOfMonth(start + 32 * day) },
};

/** Candles of an interval such as "15m" or "1d". Undefined for an invalid interval. */
export const candleStartsOf = (interval: string): CandleStarts | undefined => {
  const [, count, unit = ''] = /^([1-9]\d?)([smhd])$/.exec(interval) ?? [];
  const length = unitDurations[unit];
  return length ? (calendar[interval] ?? equalCandles(Number(count) * length)) : undefined;
};
