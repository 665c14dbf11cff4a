import { getTimeSpan, type IntervalCodes } from '@/market/chart/klineInterval';
import { now } from '@/network/clock/now';
import type { Candle } from './Candle';

/** Milliseconds. If the last update of a candle came more than this before the next candle, its final price was missed. */
const maxFinalUpdateAge = 5000;

export interface LoadProgress {
  /** The server has sent all candles before this time. Missing ones aren't requested again, as nothing was traded then. */
  loadedUntil: number;
  /** When the newest loaded candle was last updated. */
  newestUpdatedAt: number;
}

/** Whether candles before a live one are missing, or the final update of the newest loaded one. */
export const hasMissedCandles = (
  liveTime: number,
  loaded: readonly Candle[],
  interval: IntervalCodes,
  { loadedUntil, newestUpdatedAt }: LoadProgress,
): boolean => {
  const newest = loaded.at(-1);
  if (!newest) return true;
  if (liveTime <= newest.time || liveTime <= loadedUntil) return false;

  // Uses the earlier of both clocks: a slow phone clock must not trigger a request for each candle.
  const isFinalUpdateMissed = Math.min(liveTime, now()) > newestUpdatedAt + maxFinalUpdateAge;
  // More than one candle further. The tolerance is for months, which are longer than the 28 days of `getTimeSpan`.
  const isCandleMissed = liveTime > newest.time + 1.5 * getTimeSpan(interval);
  return isFinalUpdateMissed || isCandleMissed;
};
