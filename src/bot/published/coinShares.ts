import { coinName } from '@/bot/card/figureTexts';
import { heldCoins } from '@/bot/read/heldCoins';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { PublishedBot } from './publishedBot';

/** More colours than this nobody tells apart. */
const most = 7;

export interface CoinShare {
  /** Nothing for several together. */
  name?: string;
  /** Of the whole: 0.3 for 30%. */
  share: number;
}

/** Over which coins a published bot spreads its money, the largest share first. */
export const coinShares = ({ ratios, order }: Pick<PublishedBot, 'ratios' | 'order'>): CoinShare[] => {
  const basket = heldCoins(order.exchangeSROrder).map(({ base, percent }) => ({ base, ratio: percent }));
  return (ratios.length ? ratios : basket)
    .map(({ base, ratio }) => ({ name: coinName(base), share: Number(ratio) }))
    .filter(({ share }) => share > 0)
    .toSorted((a, b) => b.share - a.share);
};

/** The same for a ring: the smallest are gathered into the last. */
export const gathered = (shares: CoinShare[]): CoinShare[] => {
  if (shares.length <= most) return shares;
  const others = shares.slice(most - 1).map(({ share }) => share);
  return [...shares.slice(0, most - 1), { share: SafeDecimal.sum(0, ...others).toNumber() }];
};
