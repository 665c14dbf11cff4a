import type { OrderBook, OrderBookLevel } from '@/market/depth/OrderBook';

interface Point {
  /** From the lowest price (0) to the highest one (1). */
  x: number;
  /** As a part of the most that is reached. */
  y: number;
}

const addUp = (levels: OrderBookLevel[]) => {
  let total = 0;
  return levels.map(({ price, quantity }) => ({ price, total: (total += quantity) }));
};

/** The two sides of a depth chart, which reach equally far from the middle; nothing when a side is empty. */
export const depthCurves = ({ bids, asks }: OrderBook) => {
  const [bestBid, bestAsk] = [bids[0]?.price, asks[0]?.price];
  if (bestBid === undefined || bestAsk === undefined) return undefined;
  const middle = (bestBid + bestAsk) / 2;
  const reach = Math.min(middle - (bids.at(-1)?.price ?? 0), (asks.at(-1)?.price ?? 0) - middle);
  const isNear = ({ price }: OrderBookLevel) => Math.abs(price - middle) <= reach;
  const [buys, sells] = [addUp(bids.filter(isNear)), addUp(asks.filter(isNear))];
  const most = Math.max(buys.at(-1)?.total ?? 0, sells.at(-1)?.total ?? 0) || 1;
  const toPoint = ({ price, total }: { price: number; total: number }): Point => ({
    x: reach > 0 ? (price - middle + reach) / (2 * reach) : 0.5,
    y: total / most,
  });
  return {
    lowest: middle - reach,
    middle,
    highest: middle + reach,
    /** The amount that stands at the top of the chart. */
    most,
    // Both are drawn from left to right.
    bids: buys.toReversed().map(toPoint),
    asks: [...sells.map(toPoint), { x: 1, y: (sells.at(-1)?.total ?? 0) / most }],
  };
};
