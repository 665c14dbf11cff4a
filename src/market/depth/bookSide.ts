import { isRecord } from '@/network/values';
import type { OrderBookLevel } from './OrderBook';

/** Bids stand from the highest price down, asks from the lowest up. */
export type Direction = 1 | -1;

const toLevel = (price: number, quantity: number): OrderBookLevel => ({ price, quantity, volume: quantity });

/** Where a price stands in a side of a book, or would stand. */
const placeOf = (side: OrderBookLevel[], price: number, direction: Direction): number => {
  let low = 0;
  let high = side.length;
  while (low < high) {
    const middle = (low + high) >>> 1;
    if (((side[middle]?.price ?? 0) - price) * direction < 0) low = middle + 1;
    else high = middle;
  }
  return low;
};

/** How much is known to wait at a price. */
export const quantityAt = (
  side: OrderBookLevel[],
  price: number,
  direction: Direction,
): number | undefined => {
  const level = side[placeOf(side, price, direction)];
  return level?.price === price ? level.quantity : undefined;
};

/** The price and the quantity of a server's level, which is a pair or a record; no numbers where it is neither. */
export const readLevel = (level: unknown): [price: number, quantity: number] => {
  if (Array.isArray(level)) return [Number(level[0]), Number(level[1])];
  return isRecord(level) ? [Number(level.price), Number(level.quantity)] : [Number.NaN, Number.NaN];
};

/** Takes the server's levels into a side of a book. A quantity of 0 removes a level. */
export const mergeLevels = (side: OrderBookLevel[], levels: unknown, direction: Direction) => {
  if (!Array.isArray(levels)) return;
  for (const level of levels) {
    const [price, quantity] = readLevel(level);
    if (!(price > 0) || !(quantity >= 0)) continue;
    const place = placeOf(side, price, direction);
    const isKnown = side[place]?.price === price;
    if (quantity > 0) side.splice(place, isKnown ? 1 : 0, toLevel(price, quantity));
    else if (isKnown) side.splice(place, 1);
  }
};
