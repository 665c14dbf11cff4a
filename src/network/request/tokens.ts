import { map, type Observable, of, take, takeUntil, throwIfEmpty } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import type { TradingTokens } from '@/network/dependency/TradeDependency';
import { userChange$ } from '@/network/user/userChange';
import { AuthType } from './AuthType';
import { ErrorGenerate, TradeHttpErrorCode } from './errors';
import type { RequestOptions } from './RequestOptions';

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

/** Whether a request needs more than the access token. */
export const needsTradingToken = ({ authType = AuthType.None, signature }: RequestOptions) =>
  signature === true || (authType !== AuthType.None && authType !== AuthType.Access);

/** Returns the tokens that a request needs. Fails if it is a trading request, and nobody is signed in. */
export const getRequiredTokenInfo = (options: RequestOptions): Observable<TradingTokens> => {
  if (needsTradingToken(options)) return requireTradingToken();
  return options.authType ? findAccessToken().pipe(map((awsToken) => ({ awsToken }))) : of({});
};
