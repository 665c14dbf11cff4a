import { defer, map, type Observable, tap } from 'rxjs';
import { observableStore } from '@/network/store/observableStore';

interface Entry<T> {
  data?: T;
}

/** Reads the last response that `requestWithCache` has stored, if any. Despite its name, it sends no request. */
export const requestQueryCache = <T>(key: string): Observable<T | undefined> =>
  observableStore.getObject<Entry<T>>(key).pipe(map((entry) => entry?.data));

/**
 * Passes the last response to `onCached`, then sends the request, and stores the new response. Only for data that is the same for
 * all users, as it stays stored after a sign-out.
 */
export const requestWithCache = <T>(
  key: string,
  onCached: (data: T) => void,
  request: Observable<T>,
): Observable<T> =>
  defer(() => {
    // Emits synchronously, so `onCached` is never called after the response.
    requestQueryCache<T>(key).subscribe((data) => {
      if (data !== undefined) onCached(data);
    });
    return request.pipe(tap((data) => observableStore.setObject(key, { data })));
  });
