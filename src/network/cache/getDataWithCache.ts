import { concat, defer, type Observable, of, tap } from 'rxjs';
import { userChange$ } from '@/network/user/userChange';

export enum EXPIRED_TYPE {
  /** Holds for the rest of the run. */
  NEVER = 'never',
}

interface CacheRequest<T> {
  /** The trading key that the data is of, or "common_data". */
  keyId: string;
  dataKey: string;
  expireTime: EXPIRED_TYPE;
  refresh: () => Observable<T>;
}

/** A new map for each user: an answer that arrives after a sign-out goes into the old one, which nobody reads any more. */
let cached = new Map<string, unknown>();
userChange$.subscribe(() => {
  cached = new Map();
});

/** Always asks, and remembers the answer. */
export const getDataWithoutCache = <T>({ keyId, dataKey, refresh }: CacheRequest<T>): Observable<T> =>
  defer(() => {
    const ownCache = cached;
    return refresh().pipe(tap((data) => ownCache.set(`${keyId}/${dataKey}`, data)));
  });

/** Slowly changing data of a trading key: what is known at once, then the fresh answer. */
export const getDataWithCache = <T>(request: CacheRequest<T>): Observable<T> =>
  defer(() => {
    const key = `${request.keyId}/${request.dataKey}`;
    const fresh = getDataWithoutCache(request);
    return cached.has(key) ? concat(of(cached.get(key) as T), fresh) : fresh;
  });
