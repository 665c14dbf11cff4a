import { type EffectCallback, useEffect, useEffectEvent, useState } from 'react';
import { now } from '@/network/clock/now';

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

/** The current server time, updated at an interval in milliseconds. Never updated if 0. */
export const useServerTime = (interval = 0): number => {
  const [time, setTime] = useState(now);
  // The immediate update is for intervals that start later, such as on a page that becomes active. Skip it after mounting.
  const update = () => setTime((last) => (Math.abs(now() - last) < interval / 2 ? last : now()));
  useInterval(update, interval || undefined, { immediate: true });
  return time;
};
