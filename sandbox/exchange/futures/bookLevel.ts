// Simulates orders that follow the order book.

import type { Pair } from '../../market/pairs';
import type { JsonObject } from '../../market/wire';
import type { ExchangeCore } from '../core';
import { formatMoney, type Money, money, parseMoney } from '../money';

/** Tag of orders that follow the order book. "bbo" stands for the best bid and offer. */
const chaseTag = 'bbo_chase_order_book_with_level';
/** Milliseconds between price updates of an order that follows the order book. */
const updateInterval = 2000;

/** Level of the order book that determines an order's price. */
export interface BookLevel {
  pair: Pair;
  isBuy: boolean;
  /** 1 to 10; 1 is the best price. */
  level: number;
  /** Uses prices of the order's own side of the book. */
  isSameSide: boolean;
  /** Updates the price while the order is open, up to `priceLimit` if there is one. */
  isChasing: boolean;
  /** The highest price of a buy order, or the lowest of a sell order. */
  priceLimit?: Money;
}

/** Reads the level that an order request names. Undefined for orders with a price of their own. */
export const readLevel = (request: JsonObject, pair: Pair, isBuy: boolean): BookLevel | undefined => {
  const { tag, bbo_param, bbo_same_side, up_price, down_price } = request;
  const level = Number(bbo_param);
  if (!(Number.isInteger(level) && level >= 1 && level <= 10)) return undefined;
  const priceLimit = parseMoney(isBuy ? up_price : down_price);
  return { pair, isBuy, level, isSameSide: bbo_same_side === true, isChasing: tag === chaseTag, priceLimit };
};

/** Fields of an order record that describe the book level. */
export const levelToWire = ({ isBuy, isChasing, level, isSameSide, priceLimit }: BookLevel) => ({
  tag: isChasing ? chaseTag : 'bbo_order_book_with_level',
  bbo_param: String(level),
  bbo_same_side: isSameSide,
  ...(priceLimit && { [isBuy ? 'up_price' : 'down_price']: formatMoney(priceLimit) }),
});

export const priceOfLevel = (
  { market, events }: ExchangeCore,
  { pair, isBuy, level, isSameSide }: BookLevel,
): Money => {
  // The book is limited to `level` prices per side, so the last one is that of the level.
  const { bids, asks } = market.orderBook(pair, events.now(), level);
  // Buy orders are on the side of the bids, sell orders on that of the asks.
  const isBidSide = isBuy === isSameSide;
  const bookEntry = (isBidSide ? bids : asks).at(-1);
  return money((bookEntry?.price ?? 0).toFixed(pair.decimals));
};

/** Calls `move` regularly with the level's current price. Stops at the limit, where the order stays open. */
export const followBookLevel = (
  core: ExchangeCore,
  bookLevel: BookLevel,
  move: (price: Money) => void,
): (() => void) => {
  const { events } = core;
  const { isBuy, priceLimit } = bookLevel;
  let stop: (() => void) | undefined;
  const update = () => {
    const price = priceOfLevel(core, bookLevel);
    const isBeyond = priceLimit !== undefined && (isBuy ? price >= priceLimit : price <= priceLimit);
    if (!isBeyond) stop = events.at(events.now() + updateInterval, update);
    move(isBeyond ? priceLimit : price);
  };
  update();
  return () => stop?.();
};
