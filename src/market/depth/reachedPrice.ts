import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { OrderBookLevel } from './OrderBook';

/**
 * Returns the last price that a market order of the given size reaches. Undefined if the order is larger than this side of the
 * book. `sizeOf` returns the size of a level in the unit of the order.
 */
export const reachedPrice = (
  levels: readonly OrderBookLevel[],
  size: Numeric,
  sizeOf: (level: OrderBookLevel) => Numeric,
): number | undefined => {
  let remaining = new SafeDecimal(size);
  return levels.find((level) => {
    remaining = remaining.minus(sizeOf(level));
    return remaining.lessThanOrEqualTo(0);
  })?.price;
};

/** Value of a level in the quote coin. */
export const valueOfLevel = ({ price, quantity }: OrderBookLevel) => new SafeDecimal(price).times(quantity);
