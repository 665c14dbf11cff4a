import { catchError, EMPTY, ignoreElements, type Observable, tap } from 'rxjs';
import { getHostConfig, HostConfigManager } from '@/network/host/HostConfigManager';
import { Network } from '@/network/request/Network';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { send } from '@/network/request/send';
import { isRecord } from '@/network/values';

/** An address outside the exchange, to distinguish a lost internet connection from an unreachable exchange. */
const outsideUrl = process.env.EXPO_PUBLIC_REACHABILITY_URL;

/** Whether the server didn't respond at all. Error responses show that it is reachable. */
const isWithoutReply = (error: unknown) =>
  isRecord(error) && (error.code === 'ERR_NETWORK' || error.code === 'ECONNABORTED');

/** Looks for other hosts if the exchange can't be reached but the internet can. */
export const checkNetwork = (outside = outsideUrl): Observable<never> =>
  requestWithRetry(() => Network.get({ url: `${getHostConfig().publicApiHost}/timestamp/` }), {
    name: 'check-network',
    maxRetryCount: 2,
  }).pipe(
    catchError((error: unknown) => {
      if (!outside || !isWithoutReply(error)) return EMPTY;
      // `send` adds none of the exchange's parameters and headers, unlike `Network`.
      return send({ url: outside, timeout: 10_000 }).pipe(
        tap(() => HostConfigManager.shared.loadHostConfigFromServer()),
        catchError(() => EMPTY),
      );
    }),
    ignoreElements(),
  );
