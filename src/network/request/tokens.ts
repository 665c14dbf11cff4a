import { map, type Observable, take, takeUntil, throwIfEmpty } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import type { TradingToken } from '@/network/dependency/TradeDependency';
import { userChange$ } from '@/network/user/userChange';
import { ErrorGenerate, TradeHttpErrorCode } from './errors';

const { TradeUnAuthorized, tokenUnAuthorized } = TradeHttpErrorCode;

/** What waits for a token ends with its user: it must not leave with the token of the next one. */
const askToken = <Token>(
  ask: () => Observable<Token>,
  refuse: () => unknown = () => ErrorGenerate.generateError(tokenUnAuthorized, 'UnAuthorized'),
) => ask().pipe(take(1), takeUntil(userChange$), throwIfEmpty(refuse));

/** The signed-in user's tokens and secrets; an error when nobody is signed in to trade. */
export const requireTradingToken = (data?: unknown): Observable<TradingToken> => {
  const refuse = () => ErrorGenerate.generateError(TradeUnAuthorized, 'trade_unAuthorized', data);
  return askToken(getTradeDependencyInstance().getTradingToken, refuse).pipe(
    map((token) => {
      if (token) return token;
      throw refuse();
    }),
  );
};

/** The signed-in user's access token; nothing for a guest. */
export const findAccessToken = (): Observable<string | undefined> =>
  askToken(getTradeDependencyInstance().getAccessToken);

/** The signed-in user's access token; an error when nobody is signed in. */
export const requireAccessToken = (): Observable<string> =>
  findAccessToken().pipe(
    map((token) => {
      if (token) return token;
      throw ErrorGenerate.generateError(tokenUnAuthorized, 'UnAuthorized');
    }),
  );
