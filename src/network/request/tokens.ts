import { first, map, type Observable } from 'rxjs';
import { getTradeDependencyInstance } from '../dependency/holder';
import type { TradingToken } from '../dependency/TradeDependency';
import { ErrorGenerate, TradeHttpErrorCode } from './errors';

/** The signed-in user's tokens and secrets; an error when nobody is signed in to trade. */
export const requireTradingToken = (data?: unknown): Observable<TradingToken> =>
  getTradeDependencyInstance()
    .getTradingToken()
    .pipe(
      first(),
      map((token) => {
        if (token) return token;
        throw ErrorGenerate.generateError(TradeHttpErrorCode.TradeUnAuthorized, 'trade_unAuthorized', data);
      }),
    );

/** The signed-in user's access token; an error when nobody is signed in. */
export const requireAccessToken = (): Observable<string> =>
  getTradeDependencyInstance()
    .getAccessToken()
    .pipe(
      first(),
      map((token) => {
        if (token) return token;
        throw ErrorGenerate.generateError(TradeHttpErrorCode.tokenUnAuthorized, 'UnAuthorized');
      }),
    );
