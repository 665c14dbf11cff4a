import { isRecord } from '@/network/values';
import type { OrderBookLevel } from './OrderBook';

/** Sort order: 1 for asks (lowest price first), -1 for bids (highest price first). */
export type Direction = 1 | -1;

/** `volume` repeats the quantity for callers that expect this name. */
const toLevel = (price: number, quantity: number): OrderBookLevel => ({ price, quantity, volume: quantity });

/** Index at which a price is, or would be inserted. */
const indexOfPrice = (side: OrderBookLevel[], price: number, direction: Direction): number => {
  let low = 0;
  let high = side.length;
  while (low < high) {
    const middle = (low + high) >>> 1;
    if (((side[middle]?.price ?? 0) - price) * direction < 0) low = middle + 1;
    else high = middle;
  }
  return low;
};

/** Quantity at a price. Undefined if the book has no such level. */
export const quantityAt = (
  side: OrderBookLevel[],
  price: number,
  direction: Direction,
): number | undefined => {
  const level = side[indexOfPrice(side, price, direction)];
  return level?.price === price ? level.quantity : undefined;
};

/** Reads a level, which servers send as a pair or as a record. `NaN` if it is neither. */
export const readLevel = (level: unknown): [price: number, quantity: number] => {
  if (Array.isArray(level)) return [Number(level[0]), Number(level[1])];
  return isRecord(level) ? [Number(level.price), Number(level.quantity)] : [Number.NaN, Number.NaN];
};

/** Merges the server's levels into one side of a book. A quantity of 0 removes a level. */
export const mergeLevels = (side: OrderBookLevel[], levels: unknown, direction: Direction) => {
  if (!Array.isArray(levels)) return;
  for (const level of levels) {
    const [price, quantity] = readLevel(level);
    // Unreadable numbers are `NaN`.
    const isValid = price > 0 && quantity >= 0;
    if (!isValid) continue;
    const index = indexOfPrice(side, price, direction);
    const exists = side[index]?.price === price;
    if (quantity > 0) side.splice(index, exists ? 1 : 0, toLevel(price, quantity));
    else if (exists) side.splice(index, 1);
  }
};
