import { useEffect, useState } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { now } from '@/network/clock/now';
import { day, minute } from '@/network/clock/spans';

/** Profits of the day are paid out at midnight UTC. Nothing moves for so long before and after. */
const window = minute;
/** A request that is confirmed now arrives a little later. */
const onTheWay = 2000;

export const isForbiddenAt = (time: number): boolean => {
  const since = (time + onTheWay) % day;
  return since < window || day - since < window;
};

/** Whether earn operations are refused just now. */
export const useFMForbidOperation = (): boolean => {
  const isActive = usePageActive();
  const [isForbidden, setForbidden] = useState(() => isForbiddenAt(now()));
  useEffect(() => {
    if (!isActive) return undefined;
    const look = () => setForbidden(isForbiddenAt(now()));
    look();
    const timer = setInterval(look, 10_000);
    return () => clearInterval(timer);
  }, [isActive]);
  return isForbidden;
};
