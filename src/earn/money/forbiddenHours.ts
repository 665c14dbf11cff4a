import { useEffect, useState } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { now } from '@/network/clock/now';
import { day, minute } from '@/network/clock/spans';

/** Profits are paid out at midnight UTC. Transactions are blocked for this long before and after it. */
const pauseMargin = minute;
/** Estimated milliseconds until a request arrives. */
const deliveryTime = 2000;

export const areTransactionsPausedAt = (time: number): boolean => {
  const sinceMidnight = (time + deliveryTime) % day;
  return sinceMidnight < pauseMargin || day - sinceMidnight < pauseMargin;
};

/** Whether transactions of earn products are blocked now. */
export const useFMForbidOperation = (): boolean => {
  const isActive = usePageActive();
  const [isForbidden, setForbidden] = useState(() => areTransactionsPausedAt(now()));
  useEffect(() => {
    if (!isActive) return undefined;
    const update = () => setForbidden(areTransactionsPausedAt(now()));
    update();
    const timer = setInterval(update, 10_000);
    return () => clearInterval(timer);
  }, [isActive]);
  return isForbidden;
};
