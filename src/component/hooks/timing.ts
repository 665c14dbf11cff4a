import { type EffectCallback, useEffect, useEffectEvent, useState } from 'react';
import { callAt } from '@/network/clock/callAt';
import { clockCorrection$, now } from '@/network/clock/now';

/** Runs when the component is mounted, and cleans up when it is unmounted. */
export const useEffectOnce = (effect: EffectCallback) => {
  const run = useEffectEvent(effect);
  useEffect(() => run(), []);
};

/** Calls a function at an interval in milliseconds, with `immediate` also at the start. Does nothing without a delay. */
export const useInterval = (callback: () => void, delay?: number, { immediate = false } = {}) => {
  const run = useEffectEvent(callback);
  useEffect(() => {
    if (delay === undefined) return undefined;
    if (immediate) run();
    const timer = setInterval(() => run(), delay);
    return () => clearInterval(timer);
  }, [delay, immediate]);
};

/** The server time as a state. Also updated when the app's time is corrected, as after the start with a wrong device clock. */
export const useTimeState = () => {
  const state = useState(now);
  const [, setTime] = state;
  useEffect(() => {
    const subscription = clockCorrection$.subscribe(() => setTime(now()));
    return () => subscription.unsubscribe();
  }, [setTime]);
  return state;
};

/** The current server time, updated at an interval in milliseconds. With 0, only updated when the app's time is corrected. */
export const useServerTime = (interval = 0): number => {
  const [time, setTime] = useTimeState();
  const update = () =>
    setTime((last) => {
      const isCurrent = Math.abs(now() - last) < interval / 2;
      return isCurrent ? last : now();
    });
  // `immediate` is for pages that become active again, whose time is outdated. After mounting, the time is still current.
  useInterval(update, interval || undefined, { immediate: true });
  return time;
};

/** The current time, updated when the next of some moments is reached. */
export const useTimeUpdatedAt = (times: readonly number[]): number => {
  const [time, setTime] = useTimeState();
  const nextTime = Math.min(...times.filter((moment) => moment > time));
  useEffect(
    () => (nextTime < Infinity ? callAt(nextTime, () => setTime(now())) : undefined),
    [nextTime, setTime],
  );
  return time;
};
