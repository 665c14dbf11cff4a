/*
 * Answers requests for candles, passing most intervals straight to the market. Weeks and months
 * are instead built from daily candles, which are grouped by the start of their calendar period
 * and then merged.
 */
import type { Candle, Market } from '../market/market';
import type { Pair } from '../market/pairs';

const DAY = 86_400_000;
/** 1 January 1970 was a Thursday. */
const firstMonday = 4 * DAY;

/** Weeks begin on Monday and months on their first day. */
const calendar: Record<string, (time: number) => number> = {
  '7d': (time) => time - ((time - firstMonday) % (7 * DAY)),
  '1M': (time) => Date.UTC(new Date(time).getUTCFullYear(), new Date(time).getUTCMonth()),
};

/**
 * Expects at least one day, the oldest first: the first gives the opening price and the last the
 * closing price. Rounding to 8 digits removes the noise of adding fractions.
 */
const join = (time: number, days: Candle[]): Candle => ({
  time,
  open: days[0]?.open ?? 0,
  high: Math.max(...days.map(({ high }) => high)),
  low: Math.min(...days.map(({ low }) => low)),
  close: days.at(-1)?.close ?? 0,
  volume: Number(days.reduce((sum, { volume }) => sum + volume, 0).toPrecision(8)),
});

/** The candles that begin between two times, the oldest first. */
export const candlesOf = (
  market: Market,
  pair: Pair,
  interval: string,
  from: number,
  to: number,
  now: number,
): Candle[] => {
  const startOf = calendar[interval];
  if (!startOf) return market.candles(pair, interval, from, to, now);
  // The 31 extra days complete a period that begins just before `to`: if `to` is 1 March, that
  // month's candle needs days up to 31 March.
  const days = market.candles(pair, '1d', startOf(Math.max(0, from)), to + 31 * DAY, now);
  const periods = new Map<number, Candle[]>();
  for (const day of days) {
    const start = startOf(day.time);
    periods.set(start, [...(periods.get(start) ?? []), day]);
  }
  return [...periods]
    .filter(([time]) => time >= from && time <= to)
    .map(([time, ofPeriod]) => join(time, ofPeriod));
};
