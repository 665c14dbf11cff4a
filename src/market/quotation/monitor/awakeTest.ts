import { Subject } from 'rxjs';
import { now } from '@/network/clock/now';
import { isWebPlatform } from '../isWebPlatform';

const testEvery = 20_000;
/** Timers never pause that long while the computer is awake. */
export const longestPause = 60_000;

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
