import {
  catchError,
  firstValueFrom,
  from,
  map,
  type Observable,
  of,
  switchMap,
  takeUntil,
  throwError,
} from 'rxjs';
import { renewalLeadTime } from '@/account/client/TokenManager';
import { defineRecord, id, optionalNested, time } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import type { TradingTokens } from '@/network/dependency/TradeDependency';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { userChange$ } from '@/network/user/userChange';

const issuedToken = optionalNested(defineRecord({ token: id(), secret: id(), expire_at: time() }));
const readTokens = defineRecord({
  /** For the spot account. */
  spot: issuedToken,
  /** Only used by requests that send all tokens (`AuthType.FullToken`). */
  swap: issuedToken,
  /** For the futures account, if the user has one. */
  trader: issuedToken,
});
type TokenResponse = ReturnType<typeof readTokens>;

interface CachedTokens {
  /** The access token. Trading tokens are only valid together with it. */
  awsToken: string;
  expireAt: number;
  tokens: Promise<TradingTokens | undefined>;
  /** Identifies the tokens when a server rejects them. Undefined while loading. */
  spotToken?: string;
}

/** Tokens without an expiry time are used until a server rejects them. */
const expiryOf = (response: TokenResponse) =>
  Math.min(...Object.values(response).map((token) => token?.expire_at || Number.POSITIVE_INFINITY));

const toTradingTokens = (awsToken: string, { spot, swap, trader }: TokenResponse): TradingTokens => ({
  awsToken,
  tradingToken: spot?.token,
  apiSecret: spot?.secret,
  swapToken: swap?.token,
  swapApiSecret: swap?.secret,
  traderToken: trader?.token,
  traderApiSecret: trader?.secret,
});

const requestTokens = () =>
  Network.post({
    url: `${getHostConfig().accountServiceHost}/account/trading_tokens`,
    authType: AuthType.Access,
  }).pipe(map(readTokens));

/** Tokens and secrets for trading. Requested once for all callers, and never stored. */
export const createTradingTokens = (getAccessToken: () => Observable<string | undefined>) => {
  let cachedTokens: CachedTokens | undefined;
  userChange$.subscribe(() => {
    cachedTokens = undefined;
  });

  /** Requests tokens, and returns their entry for the cache at once. */
  const createCacheEntry = (awsToken: string): CachedTokens => {
    const newTokens: CachedTokens = {
      awsToken,
      // The response replaces this. Until then, all callers share the same request.
      expireAt: Number.POSITIVE_INFINITY,
      tokens: firstValueFrom(
        requestTokens().pipe(
          takeUntil(userChange$),
          map((response) => {
            newTokens.expireAt = expiryOf(response);
            newTokens.spotToken = response.spot?.token;
            return toTradingTokens(awsToken, response);
          }),
          catchError((error: unknown) => {
            if (cachedTokens === newTokens) cachedTokens = undefined;
            return throwError(() => error);
          }),
        ),
        // A sign-out ends the request without a value.
        { defaultValue: undefined },
      ),
    };
    return newTokens;
  };

  return {
    /** Undefined for guests. */
    getTradingToken: (): Observable<TradingTokens | undefined> =>
      getAccessToken().pipe(
        switchMap((awsToken) => {
          if (!awsToken) return of(undefined);
          if (cachedTokens?.awsToken !== awsToken || cachedTokens.expireAt <= now() + renewalLeadTime)
            cachedTokens = createCacheEntry(awsToken);
          return from(cachedTokens.tokens);
        }),
      ),
    /**
     * Called when a server has rejected the tokens. The next call of `getTradingToken` requests new ones, unless the rejected
     * tokens have already been replaced.
     */
    discardTradingTokens: ({ tradingToken: spotToken }: TradingTokens) => {
      if (cachedTokens && cachedTokens.spotToken === spotToken) cachedTokens = undefined;
    },
  };
};
