import { day, hour, minute } from '../core/spans';

const lengths: Record<string, number> = { s: 1000, m: minute, h: hour, d: day };
/** 1 January 1970 was a Thursday. */
const firstMonday = 4 * day;

const startOfMonth = (time: number) => {
  const date = new Date(time);
  return Date.UTC(date.getUTCFullYear(), date.getUTCMonth());
};

/** Into which candles time is cut. */
export interface Cut {
  /** The start of the candle that holds a time. */
  startOf: (time: number) => number;
  /** The start of the next candle. */
  after: (start: number) => number;
}

const equalCut = (length: number, first = 0): Cut => ({
  startOf: (time) => Math.floor((time - first) / length) * length + first,
  after: (start) => start + length,
});

/** Weeks begin on Monday and months on their first day. */
const calendar: Record<string, Cut | undefined> = {
  '7d': equalCut(7 * day, firstMonday),
  '30d': { startOf: startOfMonth, after: (start) => startOfMonth(start + 32 * day) },
};

/** The candles of an interval's code, such as "15m" or "1d"; nothing for what is none. */
export const cutOf = (interval: string): Cut | undefined => {
  const [, count, unit = ''] = /^([1-9]\d?)([smhd])$/.exec(interval) ?? [];
  const length = lengths[unit];
  return length ? (calendar[interval] ?? equalCut(Number(count) * length)) : undefined;
};
