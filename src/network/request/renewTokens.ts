import { catchError, defer, map, of, share, switchMap, tap, throwError } from 'rxjs';
import { fetchServerTime } from '@/network/clock/fetchServerTime';
import { syncServerTime } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import type { TradingTokens } from '@/network/dependency/TradeDependency';
import { getSessionNumber } from '@/network/user/userChange';
import type { ErrorRecord } from './ErrorRecord';
import type { RequestOptions } from './RequestOptions';
import { findAccessToken, needsTradingToken } from './tokens';

/** Error codes for expired tokens. Servers check tokens before they process the request, so it can be repeated. */
const expiredCodes = new Set<unknown>([-10001, -16202, 40101612, 40101632]);
export const isTokenExpired = ({ code }: ErrorRecord): boolean => expiredCodes.has(code);

/** Synchronizes the clock with the servers. If it is wrong, an expired token can look valid. */
const clockCorrected$ = defer(fetchServerTime).pipe(
  tap((time) => {
    if (time !== undefined) syncServerTime(time);
  }),
  catchError(() => of(undefined)),
  share(),
);

/** Emits when new tokens are available after the old ones were rejected as expired. Otherwise fails with the original error. */
export const renewTokens = (rejected: TradingTokens, options: RequestOptions, rejection: ErrorRecord) => {
  const session = getSessionNumber();
  const { discardTradingTokens, renewAccessToken } = getTradeDependencyInstance().tradeDependency ?? {};
  return clockCorrected$.pipe(
    switchMap(findAccessToken),
    switchMap((accessToken) => {
      if (needsTradingToken(options) && discardTradingTokens && session === getSessionNumber()) {
        // Discards the rejected token, so that the repeated request gets a new one.
        discardTradingTokens(rejected);
        return of(undefined);
      }
      // A rejected token that hasn't expired can mean that another device has ended the session. Renewing it shows whether so.
      return accessToken === rejected.awsToken && renewAccessToken ? renewAccessToken() : of(accessToken);
    }),
    map((accessToken) => {
      // Don't send the request with the token of another user.
      if (session !== getSessionNumber() || accessToken === rejected.awsToken) throw rejection;
    }),
    catchError(() => throwError(() => rejection)),
  );
};
