import type { OrderBook, OrderBookLevel } from './OrderBook';

const decimalsOf = (step: number) => {
  const [digits = '', exponent = '0'] = String(step).split('e');
  return Math.max(0, (digits.split('.')[1]?.length ?? 0) - Number(exponent));
};

/** Adds up the levels between two steps of the price; `round` says to which of the two they belong. */
const group = (
  levels: OrderBookLevel[],
  step: number,
  limit: number,
  round: (value: number) => number,
): OrderBookLevel[] => {
  const decimals = decimalsOf(step);
  const grouped: OrderBookLevel[] = [];
  let lastIndex: number | undefined;
  let quantity = 0;
  for (const level of levels) {
    // 0.3 / 0.1 is a little less than 3.
    const index = round(Number((level.price / step).toPrecision(12)));
    if (index !== lastIndex && grouped.length === limit) break;
    quantity = index === lastIndex ? quantity + level.quantity : level.quantity;
    const isNew = index !== lastIndex;
    lastIndex = index;
    const next = { price: Number((index * step).toFixed(decimals)), quantity, volume: quantity };
    grouped[isNew ? grouped.length : grouped.length - 1] = next;
  }
  return grouped;
};

/**
 * The best levels of a book at a price step; as they are without one. No group looks better than what is in it: bids are
 * counted down to their step, asks up.
 */
export const mapToOrderBookArrayWithGroup = (
  { bids, asks }: OrderBook,
  step?: number,
  limit = Number.POSITIVE_INFINITY,
): OrderBook =>
  step && step > 0
    ? { bids: group(bids, step, limit, Math.floor), asks: group(asks, step, limit, Math.ceil) }
    : { bids: bids.slice(0, limit), asks: asks.slice(0, limit) };
