import { useSyncExternalStore } from 'react';
import { minute } from '@/network/clock/spans';

const listeners = new Set<() => void>();
let count = 0;
let ticking: ReturnType<typeof setInterval> | undefined;

const follow = (listener: () => void) => {
  listeners.add(listener);
  ticking ??= setInterval(() => {
    count += 1;
    for (const one of listeners) one();
  }, minute);
  return () => {
    listeners.delete(listener);
    if (listeners.size) return;
    clearInterval(ticking);
    ticking = undefined;
  };
};

/** Draws a view again each minute: one clock for all that tell how long something has lasted. */
export const useMinuteTick = () => useSyncExternalStore(follow, () => count);
