import { map, type Observable, Subject } from 'rxjs';
import { isWebPlatform } from '@/market/quotation/isWebPlatform';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';

// Spare: what `WSMonitor` counts with.

/** Tells when the page is shown or hidden. */
export const visibilitySubject: Observable<{ isVisible: boolean }> =
  getTradeDependencyInstance().appState.pipe(
    map((state) => ({ isVisible: state === AppState.enterToForeground })),
  );

const testEvery = 20_000;

/** Timers never pause that long while the computer is awake. */
export const longestPause = minute;

const awake = new Subject<number>();

let lastActiveTime: number | undefined;

/** Tells whether the computer has slept since the last test. */
export const testAwake = (): boolean => {
  if (lastActiveTime === undefined) return false;
  const [time, lastTime] = [now(), lastActiveTime];
  lastActiveTime = time;
  if (time - lastTime <= longestPause) return false;
  awake.next(lastTime);
  return true;
};

/** Tells of each sleep with the time before it; one timer serves all who listen. Phones never tell. */
export const startAwakeTest = () => {
  if (lastActiveTime === undefined && isWebPlatform()) {
    lastActiveTime = now();
    setInterval(testAwake, testEvery);
  }
  return awake.asObservable();
};

/** How regularly a stream has delivered, in milliseconds. */
export interface PushStats {
  name: string;
  avgPushInterval: number;
  avgWSInterval: number;
  maxPushInterval: number;
  maxWSInterval: number;
  timeoutCount: number;
  unchangedPushCount: number;
  timeToFirstData: number;
  p90PushInterval: number;
  p90WSInterval: number;
  p99PushInterval: number;
  p99WSInterval: number;
  maxOffLineTime: number;
}

export const averageOf = (gaps: readonly number[]): number =>
  Math.floor(gaps.reduce((sum, gap) => sum + gap, 0) / gaps.length);

/** The gap that a share of all gaps does not exceed. */
export const percentileOf = (gaps: readonly number[], share: number): number =>
  gaps.toSorted((a, b) => a - b)[Math.ceil(share * gaps.length) - 1] ?? 0;
