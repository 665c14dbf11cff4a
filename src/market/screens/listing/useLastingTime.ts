import { useEffect, useState } from 'react';
import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';

interface Lasting {
  /** What is left, in texts of two digits; nothing before the count has begun. */
  lastingDate?: Record<'day' | 'hour' | 'minute' | 'second', string | number>;
  ended: boolean;
}

const over: Lasting = { lastingDate: { day: 0, hour: 0, minute: 0, second: 0 }, ended: true };

const countDown = (targetTime: number, show: (lasting: Lasting) => void) => {
  const tick = () => {
    const remaining = targetTime - now();
    if (remaining <= 0) clearInterval(timer);
    show(remaining > 0 ? { lastingDate: DateUtils.getFormatTimeLasting(remaining), ended: false } : over);
  };
  const timer = setInterval(tick, 1000);
  tick();
  return () => clearInterval(timer);
};

/** Counts the seconds to a moment, in milliseconds since the epoch. */
export const useLastingTime = (targetTime?: number, enabled = true): Lasting => {
  const [lasting, show] = useState<Lasting>({ ended: false });
  useEffect(() => (targetTime && enabled ? countDown(targetTime, show) : undefined), [targetTime, enabled]);
  return lasting;
};
