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
import { spareTime } from '@/account/client/TokenManager';
import { defineRecord, id, optionalPart, time } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import type { TradingToken } from '@/network/dependency/TradeDependency';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { userChange$ } from '@/network/user/userChange';

const issued = optionalPart(defineRecord({ token: id(), secret: id(), expire_at: time() }));
/** A user who trades no futures by hand has no `trader`. */
const readTokens = defineRecord({ spot: issued, swap: issued, trader: issued });
type Reply = ReturnType<typeof readTokens>;

interface Held {
  /** They end with this access token, and are handed out anew for the next one. */
  awsToken: string;
  expireAt: number;
  tokens: Promise<TradingToken | undefined>;
  tradingToken?: string;
}

/** Tokens that don't tell their end last until a server refuses them. */
const endOf = (reply: Reply) =>
  Math.min(...Object.values(reply).map((token) => token?.expire_at || Number.POSITIVE_INFINITY));

const toTradingToken = (awsToken: string, { spot, swap, trader }: Reply): TradingToken => ({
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

/** The tokens and secrets with which the signed-in user trades: asked for once for all who wait, and never stored. */
export const createTradingTokens = (getAccessToken: () => Observable<string | undefined>) => {
  let held: Held | undefined;
  userChange$.subscribe(() => {
    held = undefined;
  });

  const ask = (awsToken: string): Held => {
    const asked: Held = {
      awsToken,
      expireAt: Number.POSITIVE_INFINITY,
      tokens: firstValueFrom(
        requestTokens().pipe(
          takeUntil(userChange$),
          map((reply) => {
            asked.expireAt = endOf(reply);
            asked.tradingToken = reply.spot?.token;
            return toTradingToken(awsToken, reply);
          }),
          catchError((error: unknown) => {
            if (held === asked) held = undefined;
            return throwError(() => error);
          }),
        ),
        { defaultValue: undefined },
      ),
    };
    return asked;
  };

  return {
    /** Nothing for a guest. */
    getTradingToken: (): Observable<TradingToken | undefined> =>
      getAccessToken().pipe(
        switchMap((awsToken) => {
          if (!awsToken) return of(undefined);
          if (held?.awsToken !== awsToken || held.expireAt <= now() + spareTime) held = ask(awsToken);
          return from(held.tokens);
        }),
      ),
    /** A server has refused these tokens as expired: whoever asks next gets new ones. */
    renewTradingToken: ({ tradingToken }: TradingToken) => {
      if (held && held.tradingToken === tradingToken) held = undefined;
    },
  };
};
