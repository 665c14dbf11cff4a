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

/**
 * Called after a server has rejected a request's tokens as expired. Emits when the request can be repeated with new ones, and
 * otherwise fails with the original error. There are two kinds: the access token of the session, and the trading tokens, which
 * are requested with it.
 */
export const renewTokens = (rejected: TradingTokens, options: RequestOptions, rejection: ErrorRecord) => {
  const session = getSessionNumber();
  const { discardTradingTokens, renewAccessToken } = getTradeDependencyInstance().tradeDependency ?? {};
  return clockCorrected$.pipe(
    switchMap(findAccessToken),
    switchMap((accessToken) => {
      if (needsTradingToken(options) && discardTradingTokens && session === getSessionNumber()) {
        // Without a cached trading token, the repeated request gets a new one. The access token needn't change.
        discardTradingTokens(rejected);
        return of(undefined);
      }
      // `findAccessToken` replaces expired tokens. If it returns the rejected one, that hasn't expired: another device may have
      // ended the session, and renewing the token fails then.
      return accessToken === rejected.awsToken && renewAccessToken ? renewAccessToken() : of(accessToken);
    }),
    map((newAccessToken) => {
      // Don't send the request with the token of another user, or with the rejected one again.
      if (session !== getSessionNumber() || newAccessToken === rejected.awsToken) throw rejection;
    }),
    catchError(() => throwError(() => rejection)),
  );
};
