import { toWalletNormalPrice } from '@/onchain/amounts';
import type { DegenTransactionSide, ShareContent } from '@/onchain/records/traders';

/** More points aren't visible on a small chart. */
const maxPoints = 60;

/** Picks evenly distributed items, including the first and the last. */
const pickEvenly = <Item>(items: readonly Item[]): readonly Item[] => {
  if (items.length <= maxPoints) return items;
  const lastIndex = items.length - 1;
  // The first and the last item are always included.
  const indexes = new Set([0, lastIndex]);
  const stepCount = maxPoints - 2;
  const indexAfter = (steps: number) => Math.round((steps * items.length) / stepCount);
  for (let steps = 1; indexAfter(steps) < lastIndex; steps++) indexes.add(indexAfter(steps));
  return items.filter((_, index) => indexes.has(index));
};

/**
 * Position of a trade on the chart's x-axis: the index of the last price that isn't later than the trade. -1 if all are later.
 * `times` are those of the prices, in ascending order.
 */
export const getCorrespondingX = (time: number, times: readonly number[]): number => {
  const nextIndex = times.findIndex((candidate) => candidate > time);
  return nextIndex === -1 ? times.length - 1 : nextIndex - 1;
};

/** What is marked: the side of the trades at this price, or the highest or lowest price if there were no trades at it. */
export type MarkKind = DegenTransactionSide | 'highest' | 'lowest';

interface Mark {
  /** Index in `prices`. */
  at: number;
  kind: MarkKind;
}

/**
 * Data of the small chart on a shared picture of a trader's profit with a token: its price, with marks where the trader bought and
 * sold. Leaves out trades before the first price.
 */
export const priceCurveWithTrades = ({ candles, trades }: Pick<ShareContent, 'candles' | 'trades'>) => {
  const points = pickEvenly(candles)
    .toSorted((a, b) => a.timestamp - b.timestamp)
    .map(({ timestamp, close }) => ({ time: timestamp, price: Number(toWalletNormalPrice(close, 'NaN')) }))
    .filter(({ price }) => price > 0);
  const times = points.map(({ time }) => time);
  const prices = points.map(({ price }) => price);
  // A single price is no curve, so nothing is marked.
  if (prices.length < 2) return { prices, marks: [] };
  const sides = new Map<number, DegenTransactionSide>();
  for (const { timestamp, side } of trades) {
    const priceIndex = getCorrespondingX(timestamp, times);
    const earlierSide = sides.get(priceIndex);
    if (priceIndex >= 0) sides.set(priceIndex, earlierSide && earlierSide !== side ? 'both' : side);
  }
  const marks = new Map<number, MarkKind>([
    [prices.indexOf(Math.min(...prices)), 'lowest'],
    [prices.indexOf(Math.max(...prices)), 'highest'],
    ...sides,
  ]);
  return { prices, marks: Array.from(marks, ([at, kind]): Mark => ({ at, kind })) };
};
