// Spare: helpers of `WSMonitor`. The app monitors no stream at present.

import { map, type Observable, Subject } from 'rxjs';
import { isWebPlatform } from '@/market/quotation/isWebPlatform';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';

/** Emits when the page is shown or hidden. */
export const visibilitySubject: Observable<{ isVisible: boolean }> =
  getTradeDependencyInstance().appState.pipe(
    map((state) => ({ isVisible: state === AppState.enterToForeground })),
  );

/** Milliseconds between checks whether the computer has slept. */
const testInterval = 20_000;

/** Milliseconds. Longer gaps between timers mean that the computer was asleep. */
export const longestPause = minute;

const awake = new Subject<number>();

let lastActiveTime: number | undefined;

/** Returns whether the computer has slept since the last check. False before `startAwakeTest`. */
export const testAwake = (): boolean => {
  if (lastActiveTime === undefined) return false;
  const [time, lastTime] = [now(), lastActiveTime];
  lastActiveTime = time;
  if (time - lastTime <= longestPause) return false;
  awake.next(lastTime);
  return true;
};

/** Emits after each sleep with the last time before it. All subscribers share one timer. Never emits on phones. */
export const startAwakeTest = () => {
  if (lastActiveTime === undefined && isWebPlatform()) {
    lastActiveTime = now();
    setInterval(testAwake, testInterval);
  }
  return awake.asObservable();
};

/** Statistics of the pushes that a stream has received. Times are in milliseconds. */
export interface PushStats {
  name: string;

  // Time between two pushes
  avgWSInterval: number;
  maxWSInterval: number;
  p90WSInterval: number;
  p99WSInterval: number;

  // The same, but with outages (gaps of over a minute) visible in averages: after an outage, all intervals start before it
  avgPushInterval: number;
  maxPushInterval: number;
  p90PushInterval: number;
  p99PushInterval: number;

  timeoutCount: number;
  /** Number of pushes since the last one that changed something. */
  unchangedPushCount: number;
  timeToFirstData: number;
  maxOffLineTime: number;
}

export const averageOf = (gaps: readonly number[]): number =>
  Math.floor(gaps.reduce((sum, gap) => sum + gap, 0) / gaps.length);

/** Percentile of the gaps. `share`: from 0 to 1. */
export const percentileOf = (gaps: readonly number[], share: number): number =>
  gaps.toSorted((a, b) => a - b)[Math.ceil(share * gaps.length) - 1] ?? 0;
