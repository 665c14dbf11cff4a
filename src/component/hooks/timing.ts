import { type EffectCallback, useEffect, useEffectEvent } from 'react';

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
