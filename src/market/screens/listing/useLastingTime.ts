import { useEffect, useState } from 'react';
import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';

interface Countdown {
  /** Remaining time as strings of two digits, or 0 after the end. Undefined before the countdown starts. */
  lastingDate?: Record<'day' | 'hour' | 'minute' | 'second', string | number>;
  ended: boolean;
}

const endedState: Countdown = { lastingDate: { day: 0, hour: 0, minute: 0, second: 0 }, ended: true };

const countDown = (targetTime: number, setCountdown: (countdown: Countdown) => void) => {
  const tick = () => {
    const remaining = targetTime - now();
    if (remaining <= 0) clearInterval(timer);
    setCountdown(
      remaining > 0 ? { lastingDate: DateUtils.getFormatTimeLasting(remaining), ended: false } : endedState,
    );
  };
  const timer = setInterval(tick, 1000);
  tick();
  return () => clearInterval(timer);
};

/** Counts down to a time in milliseconds. */
export const useLastingTime = (targetTime?: number, enabled = true): Countdown => {
  const [countdown, setCountdown] = useState<Countdown>({ ended: false });
  useEffect(
    () => (targetTime && enabled ? countDown(targetTime, setCountdown) : undefined),
    [targetTime, enabled],
  );
  return countdown;
};
