import { concat, defer, type Observable, of, tap } from 'rxjs';
import { userChange$ } from '@/network/user/userChange';

export enum EXPIRED_TYPE {
  /** Valid until the app is closed. */
  NEVER = 'never',
}

interface CacheRequest<T> {
  /** Id of the trading key that the data belongs to (`apiKey` of the account), or "common_data". */
  keyId: string;
  dataKey: string;
  /** Has only one value so far, so it isn't read. */
  expireTime: EXPIRED_TYPE;
  refresh: () => Observable<T>;
}

/** Replaced when the user changes. Late responses are then written to the old map, which is no longer read. */
let cached = new Map<string, unknown>();
userChange$.subscribe(() => {
  cached = new Map();
});

/** Always sends a request instead of reading the cache, but stores the response there for `getDataWithCache`. */
export const getDataWithoutCache = <T>({ keyId, dataKey, refresh }: CacheRequest<T>): Observable<T> =>
  defer(() => {
    const ownCache = cached;
    return refresh().pipe(tap((data) => ownCache.set(`${keyId}/${dataKey}`, data)));
  });

/** For data of a trading key that changes rarely. Emits the cached value, if any, and then the current one. */
export const getDataWithCache = <T>(request: CacheRequest<T>): Observable<T> =>
  defer(() => {
    const key = `${request.keyId}/${request.dataKey}`;
    const fresh = getDataWithoutCache(request);
    return cached.has(key) ? concat(of(cached.get(key) as T), fresh) : fresh;
  });
