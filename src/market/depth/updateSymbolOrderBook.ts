import { mergeLevels } from './bookSide';
import type { OrderBook } from './OrderBook';

/** A push of the order-book channel. */
export interface OrderBookPush {
  b: string;
  q: string;
  /** Grows by one with each push of a pair. */
  seq?: number | string;
  /** The levels are the whole book, and not what has changed in it. */
  full?: boolean;
  bids?: unknown;
  asks?: unknown;
}

/** A book that is kept up to date in place. */
export interface MergedOrderBook extends OrderBook {
  seq: number;
  /** A push is missing, or a bid stands above an ask: the book stands still until a whole one arrives. */
  isBroken: boolean;
}

/** Where both could trade, they would have: one of them is long gone. */
const isCrossed = ({ bids: [bid], asks: [ask] }: OrderBook) => !!bid && !!ask && bid.price >= ask.price;

/** Merges a push into the pair's book. When that can't be right, `askAgain` asks for the whole book. */
export const updateSymbolOrderBook = (
  { seq: sent, full, bids, asks }: OrderBookPush,
  cached: MergedOrderBook | undefined,
  askAgain: () => void,
): MergedOrderBook => {
  // Where pushes aren't counted, each follows the one before.
  const seq = sent === undefined ? (cached?.seq ?? 0) + 1 : Number(sent);
  const book = full || !cached ? { seq, isBroken: !full, bids: [], asks: [] } : cached;
  const isNext = full || (cached && !cached.isBroken && seq === cached.seq + 1);
  if (!isNext) {
    if (!cached?.isBroken) askAgain();
    book.isBroken = true;
    return book;
  }
  book.seq = seq;
  mergeLevels(book.bids, bids, -1);
  mergeLevels(book.asks, asks, 1);
  book.isBroken = isCrossed(book);
  if (book.isBroken) askAgain();
  return book;
};
