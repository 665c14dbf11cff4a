// Simulates order books.

import { noise, random } from './noise';
import type { Pair } from './pairs';

export interface Level {
  price: number;
  quantity: number;
}

/** Open orders around the latest price, the nearest first. */
export interface OrderBook {
  bids: Level[];
  asks: Level[];
}

/** Creates an order book with `limit` levels per side. Their prices are fixed, so they persist while the latest price moves. */
export const orderBookAt = (
  { middle, decimals, amountDecimals, volume }: Pair,
  seed: number,
  price: number,
  time: number,
  limit: number,
): OrderBook => {
  const ticks = 10 ** decimals;
  // Neighbouring levels differ by about 0.001% of the price.
  const spacing = Math.max(1, Math.round(middle * ticks * 1e-5));
  /** Price of a level in ticks. Each level has a range of `spacing` ticks, and a random place in it. */
  const tickOf = (levelIndex: number) =>
    levelIndex * spacing + Math.floor(random(seed, levelIndex) * spacing);

  const level = (levelIndex: number): Level => {
    // Each quantity changes gradually, with a new target every 20 seconds.
    const size = volume * 1e-5 * Math.exp(1.5 * noise(seed + levelIndex, time / 20_000));
    const quantity = Math.max(10 ** -amountDecimals, Number(size.toPrecision(4)));
    return { price: tickOf(levelIndex) / ticks, quantity: Number(quantity.toFixed(amountDecimals)) };
  };
  const latest = Math.round(price * ticks);
  const nearestLevel = Math.floor(latest / spacing);
  const bestBid = tickOf(nearestLevel) <= latest ? nearestLevel : nearestLevel - 1;
  // There are no bids below level 1, whose price is close to 0.
  return {
    bids: Array.from({ length: Math.max(0, Math.min(limit, bestBid)) }, (_, i) => level(bestBid - i)),
    asks: Array.from({ length: limit }, (_, i) => level(bestBid + 1 + i)),
  };
};
