import { Interval } from './Interval';

/** The candles of an interval, as the servers name them. */
export interface KlineInterval {
  rest: string;
  ws: string;
}

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** The servers' name of a month. */
const month = '30d';

/** By the servers' names of the candles. */
const spans: Record<string, number> = {
  [Interval.second]: SECOND,
  [Interval.minute]: MINUTE,
  [Interval.minute_3]: 3 * MINUTE,
  [Interval.minute_5]: 5 * MINUTE,
  [Interval.minute_15]: 15 * MINUTE,
  [Interval.minute_30]: 30 * MINUTE,
  [Interval.hour]: HOUR,
  [Interval.hour_2]: 2 * HOUR,
  [Interval.hour_4]: 4 * HOUR,
  [Interval.hour_6]: 6 * HOUR,
  [Interval.hour_8]: 8 * HOUR,
  [Interval.hour_12]: 12 * HOUR,
  [Interval.day]: DAY,
  [Interval.day_7]: 7 * DAY,
  // The shortest month: stepping back by it never skips one.
  [month]: 28 * DAY,
};

const records = new Map<string, KlineInterval>(
  Object.keys(spans).map((code) => [code, { rest: code, ws: code }]),
);
const oneSecond = { rest: Interval.second, ws: Interval.second };
const oneMinute = { rest: Interval.minute, ws: Interval.minute };
// The plain lines are drawn through the closes of short candles.
records.set(Interval.latestTrade, oneSecond).set(Interval.time, oneMinute);
records.set(Interval.month, { rest: month, ws: month });

/** The candles of an interval, or of a server's code for them; an error when there are none. */
export const toKlineInterval = (value: string, kind: keyof KlineInterval = 'rest'): KlineInterval => {
  const record = records.get(value) ?? [...records.values()].find((known) => known[kind] === value);
  if (!record) throw new Error(`No candles are known by "${value}"`);
  return record;
};

/** The length of one candle in milliseconds. */
export const getTimeSpan = ({ rest }: KlineInterval): number => spans[rest] ?? HOUR;

const candlesPerLoad = 500;
const candlesPerLargeLoad = 1500;

/** How many milliseconds one load of candles reaches back. */
export const getMaxTimeRange = (interval: KlineInterval, isLarge = false): number =>
  getTimeSpan(interval) * (isLarge ? candlesPerLargeLoad : candlesPerLoad);
