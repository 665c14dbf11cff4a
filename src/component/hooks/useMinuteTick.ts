/*
 * Lets views share one timer that raises a common count and then notifies them. It runs only while
 * a view is subscribed.
 */
import { useSyncExternalStore } from 'react';
import { minute } from '@/network/clock/spans';

const listeners = new Set<() => void>();
let minuteCount = 0;
let timer: ReturnType<typeof setInterval> | undefined;

const subscribe = (listener: () => void) => {
  listeners.add(listener);
  timer ??= setInterval(() => {
    // Must change before the listeners run: React skips rendering if the snapshot is the same.
    minuteCount += 1;
    for (const notify of listeners) notify();
  }, minute);
  return () => {
    listeners.delete(listener);
    if (listeners.size) return;
    clearInterval(timer);
    timer = undefined;
  };
};

/** Renders a view every minute. All views share one timer. */
export const useMinuteTick = () => useSyncExternalStore(subscribe, () => minuteCount);
