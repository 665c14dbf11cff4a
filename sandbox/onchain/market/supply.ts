// Simulates the supply of on-chain tokens.

import { createHash } from 'node:crypto';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import { hour } from '../../core/spans';
import { circulatingSupplyOf } from '../../market/coins';
import type { Market } from '../../market/market';
import { random } from '../../market/noise';
import { type ChainToken, chainTokens, ethAddress, liquidityOf, oddTokens, pairOfToken } from '../tokens';

/** Tokens that were launched within the last day. */
const newTokensIn = oncePerWorld(({ clock }) => {
  const now = clock.now();
  const { honeypot, taxed, unreadable } = oddTokens;
  return new Map([
    [honeypot, now - 3 * hour],
    [taxed, now - 9 * hour],
    [unreadable, now - 20 * hour],
  ]);
});

/** When a token was launched. */
export const launchedAt = (world: World, token: ChainToken): number =>
  newTokensIn(world).get(token) ?? pairOfToken(world.market, token)?.listedAt ?? Date.UTC(2021, 4, 3);

/** Number of existing tokens. */
export const supplyOf = (market: Market, token: ChainToken): number => {
  const pair = pairOfToken(market, token);
  if (token.coin === 'USDT') return 1.1e11;
  // Tokens without a price.
  if (!pair) return 10_000;
  // Tokens that the exchange doesn't trade have their address as `coin`.
  const isCoinOfExchange = token.coin !== token.address;
  if (isCoinOfExchange) return circulatingSupplyOf(pair);
  // The price of other tokens is a multiple of a coin's price (`follows`). Their supply is worth 40 times their liquidity.
  const averagePrice = pair.middle * (token.follows?.factor ?? 1);
  return Math.round((liquidityOf(market, token) * 40) / averagePrice);
};

/** A holder who has had a share of a token since its launch, and never trades. */
export interface LongTermHolder {
  address: string;
  /** Fraction of the supply. */
  share: number;
  name?: string;
}

const addressFor = (text: string) => `0x${createHash('sha1').update(text).digest('hex')}`;

/** Long-term holders of a token. The first is its liquidity pool, the second its creator. */
export const longTermHoldersOf = (token: ChainToken): LongTermHolder[] => {
  const seed = Number.parseInt(token.address.slice(2, 9), 16);
  const isTrap = token.isHoneypot === true || token === oddTokens.falseEth;
  return Array.from({ length: 14 }, (_, i) => {
    const usualShare = (0.045 * (0.6 + 0.8 * random(seed, i))) / (i + 1) ** 0.8;
    return {
      address: addressFor(`holder ${token.address} ${i}`),
      // Creators of fraudulent tokens hold most of them.
      share: i === 1 && isTrap ? 0.61 : usualShare,
      ...(i === 0 && { name: `${token.symbol} Pool` }),
    };
  });
};

const holdersByAddress = new Map(
  chainTokens
    .filter(({ address }) => address !== ethAddress)
    .flatMap((token) => longTermHoldersOf(token).map((holder) => [holder.address, { token, ...holder }])),
);
/** Finds a long-term holder by address. */
export const longTermHolderAt = (address: string) => holdersByAddress.get(address);
