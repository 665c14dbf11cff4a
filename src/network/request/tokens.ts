import { map, type Observable, take, takeUntil, throwIfEmpty } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import type { TradingTokens } from '@/network/dependency/TradeDependency';
import { userChange$ } from '@/network/user/userChange';
import { ErrorGenerate, TradeHttpErrorCode } from './errors';

const { TradeUnAuthorized, tokenUnAuthorized } = TradeHttpErrorCode;

/** Fails if the user changes while waiting for a token, so that no request is sent with the token of another user. */
const getToken = <Token>(
  ask: () => Observable<Token>,
  reject: () => unknown = () => ErrorGenerate.generateError(tokenUnAuthorized, 'UnAuthorized'),
) => ask().pipe(take(1), takeUntil(userChange$), throwIfEmpty(reject));

/** The user's tokens and secrets for trading. Fails if nobody is signed in, with `data` as details of the error. */
export const requireTradingToken = (data?: unknown): Observable<TradingTokens> => {
  const reject = () => ErrorGenerate.generateError(TradeUnAuthorized, 'trade_unAuthorized', data);
  return getToken(getTradeDependencyInstance().getTradingToken, reject).pipe(
    map((token) => {
      if (token) return token;
      throw reject();
    }),
  );
};

/** The user's access token. Undefined for guests. */
export const findAccessToken = (): Observable<string | undefined> =>
  getToken(getTradeDependencyInstance().getAccessToken);

/** The user's access token. Fails if nobody is signed in. */
export const requireAccessToken = (): Observable<string> =>
  findAccessToken().pipe(
    map((token) => {
      if (token) return token;
      throw ErrorGenerate.generateError(tokenUnAuthorized, 'UnAuthorized');
    }),
  );
