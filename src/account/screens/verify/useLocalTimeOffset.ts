import { useEffect, useState } from 'react';
import { delay, map, of, switchMap, timeout } from 'rxjs';
import { useAppActive } from '@/base/activity/useAppActive';
import { fetchServerTime } from '@/network/clock/fetchServerTime';
import { requestWithRetry } from '@/network/request/requestWithRetry';

/** Milliseconds to wait for a response. */
const maxRoundTrip = 3000;

/** Milliseconds by which the device's clock is ahead of the server's. */
const requestOffset = () => {
  const startTime = Date.now();
  return fetchServerTime().pipe(
    timeout(maxRoundTrip),
    map((timestamp = NaN) => {
      const now = Date.now();
      const roundTrip = now - startTime;
      // A longer round trip in spite of the timeout means that the app was paused meanwhile. It then says nothing about how long
      // the response has travelled, so nothing is deducted.
      if (roundTrip >= maxRoundTrip) return now - timestamp;
      return Math.round(now - timestamp - roundTrip / 2);
    }),
  );
};

/**
 * Milliseconds by which the device's clock is ahead of the server's, which explains wrong codes of authenticator apps. 0 until it
 * is known.
 */
export const useLocalTimeOffset = (): number => {
  const [offset, setOffset] = useState(0);
  // Measured again when the user returns to the app, as the clock may have been corrected in the device's settings.
  const isActive = useAppActive();
  useEffect(() => {
    if (!isActive) return undefined;
    const options = { name: 'initLocalTimeOffset', maxRetryCount: 10 };
    const request = of(0)
      .pipe(
        delay(1000),
        switchMap(() => requestWithRetry(requestOffset, options)),
      )
      .subscribe({
        next: (newOffset) => {
          if (Number.isFinite(newOffset)) setOffset(newOffset);
        },
        error: () => {},
      });
    return () => request.unsubscribe();
  }, [isActive]);
  return offset;
};
