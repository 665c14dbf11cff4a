import type { OrderBook, OrderBookLevel } from './OrderBook';

const decimalsOf = (step: number) => {
  const [digits = '', exponent = '0'] = String(step).split('e');
  return Math.max(0, (digits.split('.')[1]?.length ?? 0) - Number(exponent));
};

/** Adds up the levels within a price step. `round` decides whether their price is rounded up or down to a step. */
const group = (
  levels: OrderBookLevel[],
  step: number,
  limit: number,
  round: (value: number) => number,
): OrderBookLevel[] => {
  const decimals = decimalsOf(step);
  const grouped: OrderBookLevel[] = [];
  let lastIndex: number | undefined;
  for (const level of levels) {
    // Avoids rounding errors: 0.3 / 0.1 is slightly less than 3.
    const index = round(Number((level.price / step).toPrecision(12)));
    const isSameGroup = index === lastIndex;
    if (!isSameGroup && grouped.length === limit) break;
    const last = isSameGroup ? grouped.pop() : undefined;
    lastIndex = index;
    const price = last?.price ?? Number((index * step).toFixed(decimals));
    const quantity = (last?.quantity ?? 0) + level.quantity;
    // `volume` is another name for the quantity.
    grouped.push({ price, quantity, volume: quantity });
  }
  return grouped;
};

/**
 * Returns the best levels of a book, grouped by price step if given. Bids are rounded down and asks up, so that no group shows
 * a better price than its orders have.
 */
export const mapToOrderBookArrayWithGroup = (
  { bids, asks }: OrderBook,
  step?: number,
  limit = Number.POSITIVE_INFINITY,
): OrderBook =>
  step && step > 0
    ? { bids: group(bids, step, limit, Math.floor), asks: group(asks, step, limit, Math.ceil) }
    : { bids: bids.slice(0, limit), asks: asks.slice(0, limit) };
