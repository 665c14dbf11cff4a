import { defer, map, type Observable, tap } from 'rxjs';
import { LocalStorage } from '@/network/store/LocalStorage';
import type { StoredKey } from '@/network/store/LocalStorageKey';

interface Entry<T> {
  data?: T;
}

/** The last response, if any. */
export const requestQueryCache = <T>(key: StoredKey): Observable<T | undefined> =>
  LocalStorage.getObject<Entry<T>>(key).pipe(map((entry) => entry?.data));

/** Passes the last response to `onCached`, then sends the request, and stores the new response. */
export const requestWithCache = <T>(
  key: StoredKey,
  onCached: (data: T) => void,
  request: Observable<T>,
): Observable<T> =>
  defer(() => {
    requestQueryCache<T>(key).subscribe((data) => {
      if (data !== undefined) onCached(data);
    });
    return request.pipe(tap((data) => LocalStorage.setObject(key, { data })));
  });
