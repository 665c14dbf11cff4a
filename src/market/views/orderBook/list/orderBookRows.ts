import type { OrderBook, OrderBookLevel } from '@/market/depth/OrderBook';

export interface OrderBookRow {
  price: number;
  quantity: number;
  /** Total quantity up to this price, as a fraction of the larger side's total. */
  scale: number;
}

/** Total quantity up to each level, from the best price on. */
const cumulate = (levels: OrderBookLevel[]) => {
  let total = 0;
  return levels.map(({ quantity }) => (total += quantity));
};

/** Rows of an order book with the lengths of their bars. */
export const orderBookRows = ({ bids, asks }: OrderBook): { bids: OrderBookRow[]; asks: OrderBookRow[] } => {
  const [bidTotals, askTotals] = [cumulate(bids), cumulate(asks)];
  const maxTotal = Math.max(bidTotals.at(-1) ?? 0, askTotals.at(-1) ?? 0);
  const toRows = (levels: OrderBookLevel[], totals: number[]) =>
    levels.map(({ price, quantity }, index) => ({
      price,
      quantity,
      // Rounded, so that rows don't render again for tiny changes.
      scale: maxTotal > 0 ? Math.round(((totals[index] ?? 0) / maxTotal) * 100) / 100 : 0,
    }));
  return { bids: toRows(bids, bidTotals), asks: toRows(asks, askTotals) };
};
