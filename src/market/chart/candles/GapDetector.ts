import type { IntervalCodes } from '@/market/chart/klineInterval';
import { now } from '@/network/clock/now';
import type { Candle } from './Candle';
import { hasMissedCandles, type LoadProgress } from './hasMissedCandles';

const noProgress: LoadProgress = { loadedUntil: 0, newestUpdatedAt: 0 };
/** Milliseconds between two attempts to close a gap. Without them, each live candle would cause another attempt. */
const retryDelay = 10_000;

/** Detects whether a chart has missed candles before a live one, such as while the app was suspended. */
export class GapDetector {
  private progress = noProgress;
  private delayedAt = 0;

  /** Call this when the chart shows another source. */
  restart() {
    this.progress = noProgress;
  }

  /** The server has sent all candles before this time. */
  setLoadedUntil(loadedUntil: number) {
    this.progress = { ...this.progress, loadedUntil };
  }

  /** The newest loaded candle was updated at this time. */
  setNewestUpdatedAt(newestUpdatedAt: number) {
    this.progress = { ...this.progress, newestUpdatedAt };
  }

  /** Call this when the request for missed candles has failed, or the gap was too long for one request. */
  delayNextAttempt() {
    this.delayedAt = now();
  }

  hasGapBefore(live: Candle, loaded: readonly Candle[], interval: IntervalCodes) {
    return hasMissedCandles(live.time, loaded, interval, this.progress);
  }

  canCloseGap() {
    return now() - this.delayedAt > retryDelay;
  }
}
