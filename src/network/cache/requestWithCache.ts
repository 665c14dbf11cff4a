import { defer, map, type Observable, tap } from 'rxjs';
import { LocalStorage } from '@/network/store/LocalStorage';
import type { StoredKey } from '@/network/store/LocalStorageKey';

interface Entry<T> {
  data?: T;
}

/** What the last answer was, or nothing. */
export const requestQueryCache = <T>(key: StoredKey): Observable<T | undefined> =>
  LocalStorage.getObject<Entry<T>>(key).pipe(map((entry) => entry?.data));

/** Hands over the last answer at once, then asks, and keeps the new answer for the next time. */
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
