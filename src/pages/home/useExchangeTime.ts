import { useIsFocused } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { useAppActive } from '@/base/activity/useAppActive';
import { now } from '@/network/clock/now';
import { TimestampManager } from '@/network/clock/TimestampManager';

/** The exchange's time, ticking every second, and whether the exchange has told it. */
export const useExchangeTime = () => {
  const [state, setState] = useState(TimestampManager.state$.value);
  const [time, setTime] = useState(now);
  // Not `usePageActive`: the build for browsers puts it into a shared file that the first page would load for it alone.
  const isFocused = useIsFocused();
  const isActive = useAppActive() && isFocused;
  useEffect(() => {
    if (!isActive) return undefined;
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
