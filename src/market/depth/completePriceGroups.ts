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

/** Complete groups of one side, and the depth to request if there are fewer than `limit`. */
const completeSide = (
  levels: OrderBookLevel[],
  groups: OrderBookLevel[],
  { limit, depth }: Pick<Options, 'limit' | 'depth'>,
) => {
  const hasAllOrders = levels.length < depth;
  if (groups.length > limit || hasAllOrders) return { groups: groups.slice(0, limit), neededDepth: 0 };
  const estimatedDepth = Math.ceil(((levels.length * (limit + 1)) / groups.length) * depthMargin);
  // The last group may continue in levels that weren't requested.
  return { groups: groups.slice(0, -1), neededDepth: Math.min(estimatedDepth, maxDepth) };
};

/**
 * Groups a book by price step, and leaves out groups that may be incomplete. `neededDepth`: the depth to request in order to fill
 * all groups. It can be lower than the current depth, which the caller then keeps.
 */
export const completePriceGroups = (book: OrderBook, { limit, tickSize, depth }: Options) => {
  // One group more than needed: a group is complete only if another one follows.
  const grouped = mapToOrderBookArrayWithGroup(book, tickSize, limit + 1);
  const bids = completeSide(book.bids, grouped.bids, { limit, depth });
  const asks = completeSide(book.asks, grouped.asks, { limit, depth });
  return {
    book: { bids: bids.groups, asks: asks.groups },
    neededDepth: Math.max(limit + 1, bids.neededDepth, asks.neededDepth),
  };
};
