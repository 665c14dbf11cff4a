import type { Pair } from '../../market/pairs';
import type { Item } from '../../market/wire';
import type { Core } from '../core';
import { type Money, money, readMoney, textOf } from '../money';

const chaseTag = 'bbo_chase_order_book_with_level';
/** How often an order that chases the book looks at it. */
const betweenLooks = 2000;

/** A place in the order book that gives an order its price. */
export interface BookLevel {
  pair: Pair;
  isBuy: boolean;
  /** From 1, the best price, to 10. */
  level: number;
  /** On the order's own side of the book. */
  isSameSide: boolean;
  /** The order goes with the level while it waits, as far as this price where one is named. */
  isChasing: boolean;
  end?: Money;
}

export const readLevel = (request: Item, pair: Pair, isBuy: boolean): BookLevel | undefined => {
  const { tag, bbo_param, bbo_same_side, up_price, down_price } = request;
  const level = Number(bbo_param);
  if (!(Number.isInteger(level) && level >= 1 && level <= 10)) return undefined;
  const end = readMoney(isBuy ? up_price : down_price);
  return { pair, isBuy, level, isSameSide: bbo_same_side === true, isChasing: tag === chaseTag, end };
};

/** The place in the book, in the words of the order that has its price from there. */
export const levelToWire = ({ isBuy, isChasing, level, isSameSide, end }: BookLevel) => ({
  tag: isChasing ? chaseTag : 'bbo_order_book_with_level',
  bbo_param: String(level),
  bbo_same_side: isSameSide,
  ...(end && { [isBuy ? 'up_price' : 'down_price']: textOf(end) }),
});

export const priceOfLevel = (
  { market, events }: Core,
  { pair, isBuy, level, isSameSide }: BookLevel,
): Money => {
  const { bids, asks } = market.orderBook(pair, events.now(), level);
  const found = (isBuy === isSameSide ? bids : asks).at(-1);
  return money((found?.price ?? 0).toFixed(pair.decimals));
};

/** Tells each new price of an order that chases the book. At its end the order stays. */
export const chase = (core: Core, place: BookLevel, move: (price: Money) => void): (() => void) => {
  const { events } = core;
  const { isBuy, end } = place;
  let stop: (() => void) | undefined;
  const look = () => {
    const price = priceOfLevel(core, place);
    const isBeyond = end !== undefined && (isBuy ? price >= end : price <= end);
    if (!isBeyond) stop = events.at(events.now() + betweenLooks, look);
    move(isBeyond ? end : price);
  };
  look();
  return () => stop?.();
};
