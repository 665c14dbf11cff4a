import type { OrderBook, OrderBookLevel } from '@/market/depth/OrderBook';

export interface OrderBookRow {
  price: number;
  quantity: number;
  /** What waits up to this price, as a part of the larger side. */
  scale: number;
}

const addUp = (levels: OrderBookLevel[]) => {
  let total = 0;
  return levels.map(({ quantity }) => (total += quantity));
};

/** The rows of a book. Each has its bar: the further from the latest price, the longer. */
export const orderBookRows = ({ bids, asks }: OrderBook): { bids: OrderBookRow[]; asks: OrderBookRow[] } => {
  const [bidTotals, askTotals] = [addUp(bids), addUp(asks)];
  const most = Math.max(bidTotals.at(-1) ?? 0, askTotals.at(-1) ?? 0);
  const toRows = (levels: OrderBookLevel[], totals: number[]) =>
    levels.map(({ price, quantity }, place) => ({
      price,
      quantity,
      // A bar moves by whole hundredths: a row whose figures stay is not drawn again for less.
      scale: most > 0 ? Math.round(((totals[place] ?? 0) / most) * 100) / 100 : 0,
    }));
  return { bids: toRows(bids, bidTotals), asks: toRows(asks, askTotals) };
};
