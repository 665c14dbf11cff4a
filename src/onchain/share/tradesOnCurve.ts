import { toWalletNormalPrice } from '@/onchain/amounts';
import type { DegenTransactionSide, ShareContent } from '@/onchain/records/traders';

/** More prices than these would be no clearer on a small picture. */
const mostPoints = 60;

/** The first and the last of many, and as many between them as a picture has room for. */
const sampled = <Item>(items: readonly Item[]): readonly Item[] => {
  if (items.length <= mostPoints) return items;
  const last = items.length - 1;
  const places = new Set([0, last]);
  for (let i = 1; i < mostPoints; i++)
    places.add(Math.min(last, Math.round((i * items.length) / (mostPoints - 2))));
  return items.filter((_, place) => places.has(place));
};

/** The last of some rising times that is no later; -1 before the first. */
export const getCorrespondingX = (time: number, times: readonly number[]): number => {
  const later = times.findIndex((other) => other > time);
  return later === -1 ? times.length - 1 : later - 1;
};

interface Mark {
  /** The price at which it stands, by its place. */
  at: number;
  side: DegenTransactionSide;
}

/** How a token's price has moved, and where somebody has bought and sold it. */
export const tradesOnCurve = ({ candles, trades }: Pick<ShareContent, 'candles' | 'trades'>) => {
  const points = sampled(candles)
    .toSorted((a, b) => a.timestamp - b.timestamp)
    .map(({ timestamp, close }) => ({ time: timestamp, price: Number(toWalletNormalPrice(close, 'NaN')) }))
    .filter(({ price }) => price > 0);
  const times = points.map(({ time }) => time);
  const sides = new Map<number, DegenTransactionSide>();
  if (points.length > 1)
    for (const { timestamp, side } of trades) {
      const at = getCorrespondingX(timestamp, times);
      const before = sides.get(at);
      if (at >= 0) sides.set(at, before && before !== side ? 'both' : side);
    }
  return {
    prices: points.map(({ price }) => price),
    marks: Array.from(sides, ([at, side]): Mark => ({ at, side })),
  };
};
