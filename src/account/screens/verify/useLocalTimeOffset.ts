import { useState } from 'react';
import { delay, map, of, switchMap, timeout } from 'rxjs';
import { useEffectOnce } from '@/component/hooks/timing';
import { fetchServerTime } from '@/network/clock/fetchServerTime';
import { requestWithRetry } from '@/network/request/requestWithRetry';

const longestTrip = 3000;

/** How far the phone's clock is ahead of the exchange's, in milliseconds. */
const requestOffset = () => {
  const start = Date.now();
  return fetchServerTime().pipe(
    timeout(longestTrip),
    map((timestamp = NaN) => {
      const now = Date.now();
      const trip = now - start;
      return trip < longestTrip ? Math.round(now - timestamp - trip / 2) : now - timestamp;
    }),
  );
};

/** The same for a view: 0 until it is known. */
export const useLocalTimeOffset = (): number => {
  const [offset, setOffset] = useState(0);
  useEffectOnce(() => {
    const options = { name: 'initLocalTimeOffset', maxRetryCount: 10 };
    const request = of(0)
      .pipe(
        delay(1000),
        switchMap(() => requestWithRetry(requestOffset, options)),
      )
      .subscribe({
        next: (found) => {
          if (Number.isFinite(found)) setOffset(found);
        },
        error: () => {},
      });
    return () => request.unsubscribe();
  });
  return offset;
};
