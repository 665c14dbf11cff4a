import { catchError, defer, lastValueFrom, of, retry, throwError, timer } from 'rxjs';
import { isLostRequest, isRateLimited } from '@/account/protocol/retryableFailures';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { second } from '@/network/clock/spans';
import { StorageUtils } from '@/network/store/StorageUtils';

// A sign-out without a response is repeated until the service responds, also after a restart. The refresh token isn't stored for
// that, as it could be stolen. Instead, the app stores a "sign-out order": a hash of the token, which can only end this sign-in.

const key = LocalStorageKey.KEY_SIGN_OUT_ORDERS;

const loadSignature = () => import('@/network/crypto/hmac');

/** Sign-out orders that the service hasn't confirmed yet. */
export const unconfirmedSignOuts = {
  /** Call this while the user is signed in: browsers can't load the code for `add` once they are offline. */
  prepare: () => void loadSignature().catch(() => undefined),
  read: (): string[] => {
    const stored = StorageUtils.getObject<string[]>(key);
    return Array.isArray(stored) ? stored : [];
  },
  /** Stores and returns the order that ends the sign-in of a refresh token. */
  add: async (deviceId: string, refreshToken: string): Promise<string> => {
    const { hmac } = await loadSignature();
    const order = hmac(`end sign-in ${deviceId}`, refreshToken);
    StorageUtils.setObject(key, [...unconfirmedSignOuts.read(), order]);
    return order;
  },
  remove: (order: string) =>
    StorageUtils.setObject(
      key,
      unconfirmedSignOuts.read().filter((other) => other !== order),
    ),
};

/** Repeats a request until the service responds. A rejection is a response, too: the sign-in has ended already. */
export const sendUntilResponse = (send: () => Promise<unknown>): Promise<unknown> =>
  lastValueFrom(
    defer(send).pipe(
      retry({
        delay: (error: unknown, count) =>
          isLostRequest(error) || isRateLimited(error)
            ? timer(Math.min(2 ** count, 60) * second)
            : throwError(() => error),
      }),
      catchError(() => of(undefined)),
    ),
  );
