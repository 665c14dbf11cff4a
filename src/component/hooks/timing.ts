import { type EffectCallback, useEffect, useEffectEvent, useState } from 'react';
import { now } from '@/network/clock/now';

/** Runs once, when the view is first shown, and cleans up when it goes. */
export const useEffectOnce = (effect: EffectCallback) => {
  const run = useEffectEvent(effect);
  useEffect(() => run(), []);
};

/** Runs every so many milliseconds while the view is shown; without a delay it rests. */
export const useInterval = (callback: () => void, delay?: number, { immediate = false } = {}) => {
  const run = useEffectEvent(callback);
  useEffect(() => {
    if (delay === undefined) return undefined;
    if (immediate) run();
    const timer = setInterval(() => run(), delay);
    return () => clearInterval(timer);
  }, [delay, immediate]);
};

/** The time, which goes on every so many milliseconds; without a pace it stands still. */
export const useTime = (pace = 0): number => {
  const [time, setTime] = useState(now);
  // Who was drawn just now knows the time, and isn't drawn again for it.
  const goOn = () => setTime((last) => (Math.abs(now() - last) < pace / 2 ? last : now()));
  useInterval(goOn, pace || undefined, { immediate: true });
  return time;
};
