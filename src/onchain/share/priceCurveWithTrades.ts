import { toWalletNormalPrice } from '@/onchain/amounts';
import type { DegenTransactionSide, ShareContent } from '@/onchain/records/traders';

/** More points aren't visible on a small chart. */
const maxPoints = 60;

/** Picks evenly distributed items, including the first and the last. */
const pickEvenly = <Item>(items: readonly Item[]): readonly Item[] => {
  if (items.length <= maxPoints) return items;
  const lastIndex = items.length - 1;
  const indexes = new Set([0, lastIndex]);
  // The last steps reach beyond the end, and count as the last item.
  for (let i = 1; i < maxPoints; i++)
    indexes.add(Math.min(lastIndex, Math.round((i * items.length) / (maxPoints - 2))));
  return items.filter((_, index) => indexes.has(index));
};

/** Index of the last time that isn't later than `time`; -1 if there is none. `times` are sorted. */
export const getCorrespondingX = (time: number, times: readonly number[]): number => {
  const nextIndex = times.findIndex((candidate) => candidate > time);
  return nextIndex === -1 ? times.length - 1 : nextIndex - 1;
};

interface Mark {
  /** Index in `prices`. */
  at: number;
  side: DegenTransactionSide;
}

/** Prices of a chart, and the positions of purchases and sales. Leaves out trades before the first price. */
export const priceCurveWithTrades = ({ candles, trades }: Pick<ShareContent, 'candles' | 'trades'>) => {
  const points = pickEvenly(candles)
    .toSorted((a, b) => a.timestamp - b.timestamp)
    .map(({ timestamp, close }) => ({ time: timestamp, price: Number(toWalletNormalPrice(close, 'NaN')) }))
    .filter(({ price }) => price > 0);
  const times = points.map(({ time }) => time);
  const sides = new Map<number, DegenTransactionSide>();
  // A single price is no curve, so no trades are marked.
  if (points.length > 1)
    for (const { timestamp, side } of trades) {
      const priceIndex = getCorrespondingX(timestamp, times);
      const earlierSide = sides.get(priceIndex);
      if (priceIndex >= 0) sides.set(priceIndex, earlierSide && earlierSide !== side ? 'both' : side);
    }
  return {
    prices: points.map(({ price }) => price),
    marks: Array.from(sides, ([priceIndex, side]): Mark => ({ at: priceIndex, side })),
  };
};
