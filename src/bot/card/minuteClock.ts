/*
 * Counts minutes while at least one view listens; the changed count is what makes React render
 * again.
 */
import { useSyncExternalStore } from 'react';
import { minute } from '@/network/clock/spans';

const listeners = new Set<() => void>();
let count = 0;
let timer: ReturnType<typeof setInterval> | undefined;

const subscribe = (listener: () => void) => {
  listeners.add(listener);
  timer ??= setInterval(() => {
    count += 1;
    for (const one of listeners) one();
  }, minute);
  return () => {
    listeners.delete(listener);
    if (listeners.size) return;
    clearInterval(timer);
    // Otherwise `??=` would keep the cleared timer, and later subscribers would never tick.
    timer = undefined;
  };
};

/** Renders a view every minute. All views share one timer. */
export const useMinuteTick = () => useSyncExternalStore(subscribe, () => count);
