import { catchError, throwError } from 'rxjs';
import { AuthType } from '@/network/request/AuthType';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { type Fields, hosts, omitEmptyFields, sendChange, sendQuery } from '@/network/request/requests';
import { isRecord } from '@/network/values';

export const bothTokens = { authType: AuthType.AccessAndSpot };

/** Default number of records on a page. */
export const pageSize = 20;

/** Internal timeout of the server: the request may still succeed. */
const timeoutCode = '50401800';
const markTimeoutAsUnknown = (error: unknown) =>
  throwError(() =>
    isRecord(error) && errorCodeOf(error) === timeoutCode ? { ...error, isUnknown: true } : error,
  );

/**
 * Service on a host of the older earn products. `ask` sends a query and `send` a change, each with the user's access token and
 * spot token. Without a `requestId`, a change gets a random one.
 *
 * `host` is the host's key in the app's configuration, which can't be renamed: `FM_HOST` has most services, `FMHostV2` newer
 * versions of some, and `FMHost` the balances and profits.
 */
export const earnService = (name: string, host: 'FM_HOST' | 'FMHost' | 'FMHostV2' = 'FM_HOST') => {
  const url = (path: string) => `${hosts()[host]}/${name}/${path}`;
  return {
    ask: (path: string, query: Fields = {}) => sendQuery(url(path), omitEmptyFields(query), bothTokens),
    // `once` makes the server process a request with this id only once.
    send: (path: string, body: Fields, requestId?: string) =>
      sendChange(url(path), body, { ...bothTokens, once: requestId }).pipe(catchError(markTimeoutAsUnknown)),
  };
};
