import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { heldCoins } from '@/bot/read/heldCoins';
import { usesSavedShares } from '@/bot/rebalance/rule';
import { coinName } from '@/market/pair/coinName';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { PublishedBot } from './publishedBot';

/** Maximum number of colours that users can distinguish. */
const maxParts = 7;

export interface CoinShare {
  /** Undefined for the sum of several coins. */
  name?: string;
  /** Fraction of the total: 0.3 is 30%. */
  share: number;
}

/**
 * Shares of the coins in a rebalancing bot, which trades to restore the shares in its settings. Empty for other bots, and for
 * rebalancing bots without fixed shares: they divide the money by how much each coin has risen lately.
 */
const rebalancedShares = ({ exchangeSROrder: record }: ExchangeOrder) => {
  if (!record || !usesSavedShares(record)) return [];
  // Despite its name, `percent` is a fraction.
  return heldCoins(record).map(({ base, percent }) => ({ base, ratio: percent }));
};

/** Distribution of a published bot among its coins, the largest share first. Empty for bots with a single pair. */
export const coinShares = ({ ratios, order }: Pick<PublishedBot, 'ratios' | 'order'>): CoinShare[] =>
  (ratios.length ? ratios : rebalancedShares(order))
    .map(({ base, ratio }) => ({ name: coinName(base), share: Number(ratio) }))
    .filter(({ share }) => share > 0)
    .toSorted((a, b) => b.share - a.share);

/** Merges the smallest shares for display in a ring chart. Expects the largest share first. */
export const mergeSmallShares = (shares: CoinShare[]): CoinShare[] => {
  if (shares.length <= maxParts) return shares;
  const others = shares.slice(maxParts - 1).map(({ share }) => share);
  return [...shares.slice(0, maxParts - 1), { share: SafeDecimal.sum(0, ...others).toNumber() }];
};
