// Simulates the trading tokens of the servers.

import { randomBytes } from 'node:crypto';
import { demoAccount } from '../core/demoAccount';
import { oncePerWorld } from '../core/oncePerWorld';
import type { World } from '../core/service';
import { type Account, demoAccountOf } from './accounts';

export type TradingKind =
  /** For the spot account and its bots. */
  | 'spot'
  /** Never used alone, only in requests with all tokens. */
  | 'swap'
  /** For manual futures. */
  | 'trader';

/**
 * Identifies the user in requests to trading services, and signs them. After signing in, the app requests these tokens with its
 * access token.
 */
export interface TradingToken {
  kind: TradingKind;
  account: Account;
  /** Signs requests with this token. */
  secret: string;
  /** In milliseconds. */
  expiresAt: number;
}

const { tradingToken, apiSecret, swapToken, swapApiSecret, traderToken, traderApiSecret } = demoAccount;

const tokensIn = oncePerWorld((world) => {
  const demoToken = (kind: TradingKind, token: string, secret: string): [string, TradingToken] => [
    token,
    { kind, secret, account: demoAccountOf(world), expiresAt: Number.POSITIVE_INFINITY },
  ];
  return new Map([
    demoToken('spot', tradingToken, apiSecret),
    demoToken('swap', swapToken, swapApiSecret),
    demoToken('trader', traderToken, traderApiSecret),
  ]);
});

/** Finds a token that hasn't expired. */
export const findTradingToken = (world: World, token: string): TradingToken | undefined => {
  const entry = tokensIn(world).get(token);
  return entry && entry.expiresAt > world.clock.now() ? entry : undefined;
};

export const validTradingTokens = (world: World): TradingToken[] =>
  [...tokensIn(world).values()].filter(({ expiresAt }) => expiresAt > world.clock.now());

/** Issues tokens that expire with the access token. Manual futures need an open futures account. */
export const issueTradingTokens = (world: World, account: Account, expiresAt: number) => {
  const kinds: TradingKind[] = account.hasFuturesAccount ? ['spot', 'swap', 'trader'] : ['spot', 'swap'];
  return Object.fromEntries(
    kinds.map((kind) => {
      const token = randomBytes(24).toString('base64url');
      const secret = randomBytes(24).toString('base64url');
      tokensIn(world).set(token, { kind, account, secret, expiresAt });
      return [kind, { token, secret, expire_at: expiresAt }];
    }),
  );
};

/** For contract checks, which name the tokens of each request, including expired ones. */
export const kindOfToken = (world: World, token: string) => tokensIn(world).get(token)?.kind;
