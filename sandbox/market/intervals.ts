import { day, hour, minute } from '../core/spans';

const lengths: Record<string, number> = { s: 1000, m: minute, h: hour, d: day };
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

const equalCut = (length: number, first = 0): CandleStarts => ({
  startOf: (time) => Math.floor((time - first) / length) * length + first,
  after: (start) => start + length,
});

/** Weeks start on Monday, months on their first day. */
const calendar: Record<string, CandleStarts | undefined> = {
  '7d': equalCut(7 * day, firstMonday),
  '30d': { startOf: startOfMonth, after: (start) => startOfMonth(start + 32 * day) },
};

/** Candles of an interval such as "15m" or "1d". Undefined for an invalid interval. */
export const candleStartsOf = (interval: string): CandleStarts | undefined => {
  const [, count, unit = ''] = /^([1-9]\d?)([smhd])$/.exec(interval) ?? [];
  const length = lengths[unit];
  return length ? (calendar[interval] ?? equalCut(Number(count) * length)) : undefined;
};
