import { mapToOrderBookArrayWithGroup } from './mapToOrderBookArrayWithGroup';
import type { OrderBook, OrderBookLevel } from './OrderBook';

/** Limits the amount of data per push. */
const maxDepth = 500;
/** Factor for the estimated depth, as levels are not evenly distributed. */
const depthMargin = 1.25;

interface Options {
  /** Maximum number of groups per side. */
  limit: number;
  tickSize: number;
  /** Requested number of levels per side. If a side has fewer, the book contains all of its orders. */
  depth: number;
}

/**
 * Groups a book by price step, and leaves out groups that may be incomplete. `neededDepth`: the depth to request in order to fill
 * all groups. It can be lower than the current depth, which the caller then keeps.
 */
export const completePriceGroups = (book: OrderBook, { limit, tickSize, depth }: Options) => {
  // One group more than needed: a group is complete only if another one follows.
  const groups = mapToOrderBookArrayWithGroup(book, tickSize, limit + 1);
  let neededDepth = limit + 1;
  const completeGroupsOf = (grouped: OrderBookLevel[], { length }: OrderBookLevel[]) => {
    if (grouped.length > limit || length < depth) return grouped.slice(0, limit);
    const estimatedDepth = Math.ceil(((length * (limit + 1)) / grouped.length) * depthMargin);
    neededDepth = Math.max(neededDepth, Math.min(estimatedDepth, maxDepth));
    return grouped.slice(0, -1);
  };
  const completeBook = {
    bids: completeGroupsOf(groups.bids, book.bids),
    asks: completeGroupsOf(groups.asks, book.asks),
  };
  return { book: completeBook, neededDepth };
};
