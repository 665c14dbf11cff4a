import { useEffect, useState } from 'react';
import { map, switchMap, timeout, timer } from 'rxjs';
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
      // The app was paused, which also delays the timeout. The round trip then says nothing about the network. This rough offset is
      // good enough until the next measurement, when the user returns to the app.
      const wasPaused = roundTrip >= maxRoundTrip;
      if (wasPaused) return now - timestamp;
      // The response has taken about half of the round trip.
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
    // No request is sent if the user leaves the page within a second.
    const request = timer(1000)
      .pipe(switchMap(() => requestWithRetry(requestOffset, options)))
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
