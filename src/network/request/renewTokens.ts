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
  const isSameUser = () => session === getSessionNumber();
  const { discardTradingTokens, renewAccessToken } = getTradeDependencyInstance().tradeDependency ?? {};
  const { awsToken: rejectedAccessToken } = rejected;

  /** Emits whether there is another access token than the rejected one. */
  const replaceAccessToken = (currentToken: string | undefined) => {
    // `findAccessToken` has already replaced the token if it had expired. Otherwise another device may have ended the session, and
    // renewing the token fails then.
    const isReplaced = currentToken !== rejectedAccessToken;
    const newToken$ = isReplaced || !renewAccessToken ? of(currentToken) : renewAccessToken();
    return newToken$.pipe(map((newToken) => newToken !== rejectedAccessToken));
  };

  return clockCorrected$.pipe(
    switchMap(findAccessToken),
    switchMap((currentToken) => {
      if (needsTradingToken(options) && discardTradingTokens && isSameUser()) {
        // Without cached trading tokens, the repeated request gets new ones. The access token needn't change.
        discardTradingTokens(rejected);
        return of(true);
      }
      return replaceAccessToken(currentToken);
    }),
    map((hasNewToken) => {
      if (!hasNewToken || !isSameUser()) throw rejection;
    }),
    catchError(() => throwError(() => rejection)),
  );
};
