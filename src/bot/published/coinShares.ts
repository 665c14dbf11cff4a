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

/** Distribution of a published bot among its coins, the largest share first. */
export const coinShares = ({ ratios, order }: Pick<PublishedBot, 'ratios' | 'order'>): CoinShare[] => {
  const { exchangeSROrder: record } = order;
  // Without `ratios`, only rebalancing bots hold several coins. Their `percent` is a fraction, like `ratio`.
  const coins = record && usesSavedShares(record) ? heldCoins(record) : [];
  const basket = coins.map(({ base, percent }) => ({ base, ratio: percent }));
  return (ratios.length ? ratios : basket)
    .map(({ base, ratio }) => ({ name: coinName(base), share: Number(ratio) }))
    .filter(({ share }) => share > 0)
    .toSorted((a, b) => b.share - a.share);
};

/** Merges the smallest shares for display in a ring chart. Expects the largest share first. */
export const mergeSmallShares = (shares: CoinShare[]): CoinShare[] => {
  if (shares.length <= maxParts) return shares;
  const others = shares.slice(maxParts - 1).map(({ share }) => share);
  return [...shares.slice(0, maxParts - 1), { share: SafeDecimal.sum(0, ...others).toNumber() }];
};
