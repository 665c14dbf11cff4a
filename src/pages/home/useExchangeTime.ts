/*
 * Joins the state of the exchange clock with a time that is read anew while the page is active.
 */
import { useEffect, useState } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { now } from '@/network/clock/now';
import { TimestampManager } from '@/network/clock/TimestampManager';

/** The exchange's time, ticking every second, and whether the exchange has told it. */
export const useExchangeTime = () => {
  const [state, setState] = useState(TimestampManager.state$.value);
  const [time, setTime] = useState(now);
  const isActive = usePageActive();
  useEffect(() => {
    // An inactive page keeps its last time and runs no timer.
    if (!isActive) return undefined;
    // A new state also reads the time, so the display needn't wait for the next tick.
    const listening = TimestampManager.state$.subscribe((next) => {
      setState(next);
      setTime(now());
    });
    const timer = setInterval(() => setTime(now()), 1000);
    return () => {
      listening.unsubscribe();
      clearInterval(timer);
    };
  }, [isActive]);
  return { state, time, reload: TimestampManager.updateTimestampOffset };
};
