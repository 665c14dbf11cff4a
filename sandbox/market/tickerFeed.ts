// Simulates the live data of tickers.

import { day } from '../core/spans';
import type { Feed } from './feed';
import { type Market, roundFraction } from './market';
import { type Pair, spotMarket } from './pairs';
import { type JsonObject, pairMessageFields, pairOf } from './wire';

/** Price at the start of the client's day. `offset` is the client's time zone in seconds, positive east of UTC. */
const dayOpen = (market: Market, pair: Pair, now: number, offset: number) =>
  market.price(pair, Math.floor((now + offset * 1000) / day) * day - offset * 1000);

const toWire = (market: Market, pair: Pair, now: number) => {
  const { price, fiat, change, high, low, baseVolume, quoteVolume } = market.ticker(pair, now);
  return {
    ...pairMessageFields(pair),
    p: price,
    // The same price in USDT, as `p` is in the pair's quote coin.
    u: fiat,
    c: change,
    h: high,
    l: low,
    v: baseVolume,
    w: quoteVolume,
  };
};

/** Subscribed pairs, each with the time zone in which its day starts. An item without coins subscribes to its whole market. */
const watchedPairs = (market: Market, items: JsonObject[]) => {
  const offsets = new Map<Pair, number>();
  for (const item of items) {
    const { market: id = spotMarket, base, quote, tz_offset: offset } = item;
    const isWholeMarket = !base && !quote;
    const requestedPairs = isWholeMarket
      ? market.pairs.filter((pair) => pair.market === id)
      : [pairOf(market, item)];
    for (const pair of requestedPairs) if (pair) offsets.set(pair, Number(offset) || 0);
  }
  return offsets;
};

/**
 * Sends all tickers first, then those whose price has changed. Only version 2, not version 3, contains the coin's name (`n`) and
 * the change since the client's midnight (`tc`).
 */
const open =
  (isVersion2: boolean): Feed['open'] =>
  (market, items) => {
    const offsets = watchedPairs(market, items);
    const sentPrices = new Map<Pair, number>();
    let isFirst = true;
    return (now) => {
      const tickers = [];
      for (const [pair, offset] of offsets) {
        const price = market.price(pair, now);
        if (sentPrices.get(pair) === price) continue;
        sentPrices.set(pair, price);
        const ticker = toWire(market, pair, now);
        const tc = roundFraction(price / dayOpen(market, pair, now, offset) - 1);
        tickers.push(isVersion2 ? { ...ticker, n: pair.base, tc } : ticker);
      }
      // All changed tickers go into one message. The first message is sent even if it is empty.
      const messages = isFirst || tickers.length ? [tickers] : [];
      isFirst = false;
      return messages;
    };
  };

export const tickerFeedV2: Feed = { period: 1000, open: open(true) };
export const tickerFeedV3: Feed = { period: 1000, open: open(false) };
