import { mergeLevels } from './bookSide';
import type { OrderBook } from './OrderBook';

/** A push of the order-book channel. */
export interface OrderBookPush {
  /** Base and quote of the pair. */
  b: string;
  q: string;
  /** Sequence number, incremented with each push of a pair. */
  seq?: number | string;
  /** Whether the levels are the complete book, not changes to it. */
  full?: boolean;
  bids?: unknown;
  asks?: unknown;
}

/** An order book that is updated in place. */
export interface MergedOrderBook extends OrderBook {
  seq: number;
  /** A push was missed, or a bid is above an ask. Updates are ignored until a complete book arrives. */
  isBroken: boolean;
}

/** Overlapping bids and asks would have been matched: one of them is outdated. */
const isCrossed = ({ bids: [bestBid], asks: [bestAsk] }: OrderBook) =>
  !!bestBid && !!bestAsk && bestBid.price >= bestAsk.price;

/** Merges a push into the pair's book. Calls `requestBook` if a complete book is needed. */
export const updateSymbolOrderBook = (
  { seq: pushedSeq, full, bids, asks }: OrderBookPush,
  cached: MergedOrderBook | undefined,
  requestBook: () => void,
): MergedOrderBook => {
  // Without sequence numbers, assume that no push was missed.
  const seq = pushedSeq === undefined ? (cached?.seq ?? 0) + 1 : Number(pushedSeq);
  const followsCached = cached && !cached.isBroken && seq === cached.seq + 1;
  if (!full && !followsCached) {
    // For a broken book, a complete one has been requested already.
    if (!cached?.isBroken) requestBook();
    if (!cached) return { seq, isBroken: true, bids: [], asks: [] };
    cached.isBroken = true;
    return cached;
  }
  const book = full || !cached ? { seq, isBroken: false, bids: [], asks: [] } : cached;
  book.seq = seq;
  // Bids are sorted from the highest price (-1), asks from the lowest.
  mergeLevels(book.bids, bids, -1);
  mergeLevels(book.asks, asks, 1);
  book.isBroken = isCrossed(book);
  if (book.isBroken) requestBook();
  return book;
};
