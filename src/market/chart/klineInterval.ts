import { hour } from '@/network/clock/spans';
import { intervals } from './intervals';

/**
 * Codes by which the servers identify a candle interval. Requests and the socket are separate protocols with a code each, although
 * both use the same ones at present.
 */
export interface IntervalCodes {
  /** In requests. */
  rest: string;
  /** In subscriptions of the socket. */
  ws: string;
}

const codesByInterval = new Map<string, IntervalCodes>();
const lengths = new Map<string, number>();
for (const [interval, { candles }] of Object.entries(intervals))
  if (candles) {
    codesByInterval.set(interval, { rest: candles.code, ws: candles.code });
    lengths.set(candles.code, candles.length);
  }

/**
 * Returns the server codes of an `Interval`. `value` can also be one of the codes, of the given protocol. Throws without candles, as
 * for `Interval.year`.
 */
export const toKlineInterval = (value: string, protocol: keyof IntervalCodes = 'rest'): IntervalCodes => {
  const codes =
    codesByInterval.get(value) ??
    [...codesByInterval.values()].find((candidate) => candidate[protocol] === value);
  if (!codes) throw new Error(`No candles are known by "${value}"`);
  return codes;
};

/** Length of one candle in milliseconds. An hour if the code is unknown. */
export const getTimeSpan = ({ rest }: IntervalCodes): number => lengths.get(rest) ?? hour;

const candlesPerLoad = 500;
const candlesPerLargeLoad = 1500;

/** Time range covered by one request for candles, in milliseconds. `isLarge` is for charts that need a long history at once. */
export const getMaxTimeRange = (interval: IntervalCodes, isLarge = false): number =>
  getTimeSpan(interval) * (isLarge ? candlesPerLargeLoad : candlesPerLoad);
