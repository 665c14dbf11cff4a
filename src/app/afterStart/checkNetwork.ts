import { catchError, EMPTY, ignoreElements, type Observable, tap } from 'rxjs';
import { getHostConfig, HostConfigManager } from '@/network/host/HostConfigManager';
import { Network } from '@/network/request/Network';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { send } from '@/network/request/send';
import { isRecord } from '@/network/values';

/** A well-known address outside the exchange, by which the app tells a lost network from a lost exchange. */
const outsideUrl = process.env.EXPO_PUBLIC_REACHABILITY_URL;

/** A server that answers with an error is there all the same. */
const isWithoutReply = (error: unknown) =>
  isRecord(error) && (error.code === 'ERR_NETWORK' || error.code === 'ECONNABORTED');

/** Looks for other servers when the exchange can't be reached though the internet can. */
export const checkNetwork = (outside = outsideUrl): Observable<never> =>
  requestWithRetry(() => Network.get({ url: `${getHostConfig().publicApiHost}/timestamp/` }), {
    name: 'check-network',
    maxRetryCount: 2,
  }).pipe(
    catchError((error: unknown) => {
      if (!outside || !isWithoutReply(error)) return EMPTY;
      return send({ url: outside, timeout: 10_000 }).pipe(
        tap(() => HostConfigManager.shared.loadHostConfigFromServer()),
        catchError(() => EMPTY),
      );
    }),
    ignoreElements(),
  );
