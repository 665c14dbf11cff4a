// Simulates the average price of a market order.

import type { Pair } from '../../market/pairs';
import type { ExchangeCore } from '../core';
import { divide, minOf, type Money, money, multiply } from '../money';

/** Average price of a market order, filled by the best orders of the book first. */
export const bookPrice = (
  { market, events }: ExchangeCore,
  pair: Pair,
  side: 'BUY' | 'SELL',
  quantity: Money,
) => {
  // 50 levels on each side.
  const { bids, asks } = market.orderBook(pair, events.now(), 50);
  let [remaining, value, price] = [quantity, 0n, 0n];
  for (const level of side === 'BUY' ? asks : bids) {
    price = money(level.price.toFixed(pair.decimals));
    const filled = minOf(remaining, money(level.quantity.toFixed(pair.amountDecimals)));
    value += multiply(price, filled);
    remaining -= filled;
    if (!remaining) break;
  }
  // The part that exceeds the book gets the last price.
  return divide(value + multiply(price, remaining), quantity);
};
