import { mapToOrderBookArrayWithGroup } from './mapToOrderBookArrayWithGroup';
import type { OrderBook, OrderBookLevel } from './OrderBook';

/** What lies further away is not worth its way to the phone. */
const mostLevels = 500;
/** Levels lie closer together in some places than in others. */
const reserve = 1.25;

interface Wish {
  /** How many groups a side has at most. */
  limit: number;
  tickSize: number;
  /** How many levels a side was asked for: one that has fewer has no more. */
  depth: number;
}

/**
 * The groups of a book at a price step, without those that may have more in them than is known, and how deep the book
 * must be to fill all that are wanted.
 */
export const wholeGroups = (book: OrderBook, { limit, tickSize, depth }: Wish) => {
  // Only what lies beyond a group shows that it is whole.
  const groups = mapToOrderBookArrayWithGroup(book, tickSize, limit + 1);
  let neededDepth = limit + 1;
  const wholeOf = (found: OrderBookLevel[], { length }: OrderBookLevel[]) => {
    if (found.length > limit || length < depth) return found.slice(0, limit);
    const needed = Math.ceil(((length * (limit + 1)) / found.length) * reserve);
    neededDepth = Math.max(neededDepth, Math.min(needed, mostLevels));
    return found.slice(0, -1);
  };
  const whole = { bids: wholeOf(groups.bids, book.bids), asks: wholeOf(groups.asks, book.asks) };
  return { book: whole, neededDepth };
};
