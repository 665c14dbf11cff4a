import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { OrderBookLevel } from './OrderBook';

/**
 * The last price that a market order of some size reaches in a side of the book; nothing where it is larger than the
 * side. `sizeOf` measures levels as the order is measured.
 */
export const reachedPrice = (
  levels: readonly OrderBookLevel[],
  size: Numeric,
  sizeOf: (level: OrderBookLevel) => Numeric,
): number | undefined => {
  let left = new SafeDecimal(size);
  return levels.find((level) => {
    left = left.minus(sizeOf(level));
    return left.lessThanOrEqualTo(0);
  })?.price;
};

/** What a level is worth in the quote coin. */
export const valueOfLevel = ({ price, quantity }: OrderBookLevel) => new SafeDecimal(price).times(quantity);
