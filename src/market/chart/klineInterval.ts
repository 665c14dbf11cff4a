import { hour } from '@/network/clock/spans';
import { intervals } from './intervals';

/** Server codes of a candle interval, for requests and for the socket. Both are equal for all intervals. */
export interface KlineInterval {
  rest: string;
  ws: string;
}

const records = new Map<string, KlineInterval>();
const lengths = new Map<string, number>();
for (const [interval, { candles }] of Object.entries(intervals))
  if (candles) {
    records.set(interval, { rest: candles.code, ws: candles.code });
    lengths.set(candles.code, candles.length);
  }

/** Finds the candles of an `Interval`, or of a server code of this `kind`. Throws if there are none, as for `Interval.year`. */
export const toKlineInterval = (value: string, kind: keyof KlineInterval = 'rest'): KlineInterval => {
  const record = records.get(value) ?? [...records.values()].find((candidate) => candidate[kind] === value);
  if (!record) throw new Error(`No candles are known by "${value}"`);
  return record;
};

/** Length of one candle in milliseconds. An hour if the code is unknown. */
export const getTimeSpan = ({ rest }: KlineInterval): number => lengths.get(rest) ?? hour;

const candlesPerLoad = 500;
const candlesPerLargeLoad = 1500;

/** Time range covered by one request for candles, in milliseconds. `isLarge` is for charts that need a long history at once. */
export const getMaxTimeRange = (interval: KlineInterval, isLarge = false): number =>
  getTimeSpan(interval) * (isLarge ? candlesPerLargeLoad : candlesPerLoad);
