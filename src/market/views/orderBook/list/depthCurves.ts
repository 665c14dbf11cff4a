import type { OrderBook, OrderBookLevel } from '@/market/depth/OrderBook';

interface Point {
  /** Horizontal position from the lowest price (0) to the highest one (1). */
  x: number;
  /** Total quantity as a fraction of the highest one. */
  y: number;
}

const cumulate = (levels: OrderBookLevel[]) => {
  let total = 0;
  return levels.map(({ price, quantity }) => ({ price, total: (total += quantity) }));
};

/** Curves of a depth chart, which covers the same price range on both sides. Undefined if a side is empty. */
export const depthCurves = ({ bids, asks }: OrderBook) => {
  const [bestBid, bestAsk] = [bids[0]?.price, asks[0]?.price];
  if (bestBid === undefined || bestAsk === undefined) return undefined;
  const middle = (bestBid + bestAsk) / 2;
  const range = Math.min(middle - (bids.at(-1)?.price ?? 0), (asks.at(-1)?.price ?? 0) - middle);
  const isNear = ({ price }: OrderBookLevel) => Math.abs(price - middle) <= range;
  const [buys, sells] = [cumulate(bids.filter(isNear)), cumulate(asks.filter(isNear))];
  const maxTotal = Math.max(buys.at(-1)?.total ?? 0, sells.at(-1)?.total ?? 0) || 1;
  const toPoint = ({ price, total }: { price: number; total: number }): Point => ({
    x: range > 0 ? (price - middle + range) / (2 * range) : 0.5,
    y: total / maxTotal,
  });
  return {
    lowest: middle - range,
    middle,
    highest: middle + range,
    /** Total quantity at the top of the chart. */
    maxTotal,
    // Sorted from left to right. The last totals continue to the edges.
    bids: [{ x: 0, y: (buys.at(-1)?.total ?? 0) / maxTotal }, ...buys.toReversed().map(toPoint)],
    asks: [...sells.map(toPoint), { x: 1, y: (sells.at(-1)?.total ?? 0) / maxTotal }],
  };
};
