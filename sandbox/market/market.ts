// Simulates the prices and trades of all pairs.

import { candleStartsOf } from './intervals';
import { noise, random } from './noise';
import { type OrderBook, orderBookAt } from './orderBook';
import { type Pair, pairs as allPairs } from './pairs';
import { createPrices, type Prices } from './prices';
import { type Trade, tradesBetween } from './trades';

export type { PriceSeries } from './prices';

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const fundingPeriod = 8 * HOUR;
/** Maximum number of candles in a response. */
const maxCandles = 2000;

export interface Ticker {
  price: number;
  /** Price of one base coin in USDT. */
  fiat: number;
  /** Price change of the last 24 hours, as a fraction. */
  change: number;
  high: number;
  low: number;
  baseVolume: number;
  quoteVolume: number;
}

export interface Candle {
  /** Start time in milliseconds. */
  time: number;
  open: number;
  high: number;
  low: number;
  close: number;
  /** In the base coin. */
  volume: number;
}

/** Index price, mark price and next funding of a futures pair. */
export interface Funding {
  indexPrice: number;
  markPrice: number;
  /** Rate of the next funding payment. If it is positive, long positions pay short ones. */
  nextRate: number;
  nextTime: number;
}

/**
 * Market data, calculated on request from seed and time, so that unused pairs need no resources. Times are in milliseconds.
 * Prices change once a second.
 */
export interface Market extends Omit<Prices, 'step'> {
  pairs: readonly Pair[];
  /** Finds a pair by its symbol, such as "BTC/USDT". Undefined if it is not traded. */
  find: (symbol: string) => Pair | undefined;
  price: (pair: Pair, time: number) => number;
  /** Multiplies the price of a coin in all its pairs, from the next second on. */
  stepCoin: (coin: string, factor: number, time: number) => void;
  ticker: (pair: Pair, time: number) => Ticker;
  /** Returns at most `limit` levels on each side. */
  orderBook: (pair: Pair, time: number, limit: number) => OrderBook;
  /** Trades after `from` and up to `to`, the newest first. */
  trades: (pair: Pair, from: number, to: number) => Trade[];
  /**
   * The latest candles that start between two times, the oldest first; `interval` is a code such as "15m". The candle that
   * contains `now` is incomplete, and there are none after it.
   */
  candles: (pair: Pair, interval: string, from: number, to: number, now: number) => Candle[];
  funding: (pair: Pair, time: number) => Funding;
  /** Average funding rate of the last days. */
  averageFunding: (pair: Pair, days: number, time: number) => number;
}

/** Lowest and highest price of a time span. */
interface Day {
  from: number;
  to: number;
  low: number;
  high: number;
}

/** Rounds a fraction to six decimals. */
export const roundFraction = (value: number) => Number(value.toFixed(6));

const latestListing = Math.max(...allPairs.map(({ listedAt }) => listedAt));
/** Age of the newest pair when the market is created. */
const minListingAge = 3 * DAY;

/**
 * Creates a market. The same seed always results in the same prices. Listing dates are relative to `startTime`, so that some
 * pairs are always new.
 */
export const createMarket = (seed: number, startTime = latestListing + minListingAge): Market => {
  const listingOffset = startTime - minListingAge - latestListing;
  const pairs = allPairs.map((pair) => ({ ...pair, listedAt: pair.listedAt + listingOffset }));
  const symbols = new Map(pairs.map((pair) => [pair.symbol, pair]));
  /** Seeds differ by at least 10. Each kind of data adds its own number below 10, to get a random series of its own. */
  const seedOf = (coinIndex: number) => seed * 100_000 + coinIndex * 10;
  /**
   * Seed of a pair's first coin, whose index is `place`. The length of the quote coin's name distinguishes BTC from USDT pairs.
   * A coin's spot and perpetual pairs in USDT have the same seed.
   */
  const seedOfPair = (pair: Pair) => seedOf(pair.parts[0]?.place ?? 0) + pair.quote.length * 7_000_000;

  const { step, ...prices } = createPrices(seedOf, seedOfPair);
  const { priceOn, extremes } = prices;
  const price: Market['price'] = (pair, time) => priceOn({ pair, kind: 'last' }, time);
  /** Usually positive: longs pay shorts. Inverted for coin-margined pairs, whose base coin is the dollar. */
  const fundingRate = (pair: Pair, paidAt: number) => {
    const rate = Number((0.0001 + 0.0002 * noise(seedOfPair(pair) + 5, paidAt / DAY)).toFixed(6));
    return pair.kind === 'coinMargined' ? -rate : rate;
  };

  const days = new Map<Pair, Day>();
  /** High and low of the last 24 hours, and of up to ten minutes before. */
  const dayOf = (pair: Pair, time: number): Day => {
    // The start only moves every ten minutes, so that most calls just add the new seconds to the cached values. Each pair has its
    // own offset, so that not all are recalculated at once.
    const resetOffset = (seedOfPair(pair) * SECOND) % (10 * MINUTE);
    const from = time - DAY - ((time - resetOffset) % (10 * MINUTE));
    const cachedDay = days.get(pair);
    const canExtend = cachedDay?.from === from && cachedDay.to <= time;
    const [low, high] = extremes({ pair, kind: 'last' }, canExtend ? cachedDay.to : from, time);
    const day = {
      from,
      to: time,
      low: canExtend ? Math.min(cachedDay.low, low) : low,
      high: canExtend ? Math.max(cachedDay.high, high) : high,
    };
    days.set(pair, day);
    return day;
  };

  const stepCoin: Market['stepCoin'] = (coin, factor, time) => {
    const pair = symbols.get(`${coin}/USDT`);
    if (pair) step(pair, factor, time);
    days.clear();
  };

  const usdtPriceOf = (coin: string, time: number) => {
    const pair = symbols.get(`${coin}/USDT`);
    return pair ? price(pair, time) : 1;
  };

  const createCandle = (pair: Pair, time: number, end: number): Candle => {
    const [low, high] = extremes({ pair, kind: 'last' }, time, end);
    const volumeFactor = 0.4 + 1.2 * random(seedOfPair(pair) + 8, Math.floor(time / SECOND));
    const volume = ((pair.volume * (end - time)) / DAY) * volumeFactor;
    return {
      time,
      open: price(pair, time),
      high,
      low,
      close: price(pair, end),
      volume: Number(volume.toPrecision(8)),
    };
  };

  return {
    pairs,
    find: (symbol) => symbols.get(symbol),
    price,
    ...prices,
    stepCoin,
    ticker: (pair, time) => {
      const latest = price(pair, time);
      const { low, high } = dayOf(pair, time);
      const baseVolume = pair.volume * (1 + 0.3 * noise(seedOfPair(pair) + 6, time / DAY));
      return {
        price: latest,
        fiat: Number((latest * usdtPriceOf(pair.quote, time)).toPrecision(8)),
        change: roundFraction(latest / price(pair, time - DAY) - 1),
        high,
        low,
        baseVolume: Number(baseVolume.toPrecision(8)),
        quoteVolume: Number((baseVolume * latest).toPrecision(8)),
      };
    },
    orderBook: (pair, time, limit) => orderBookAt(pair, seedOfPair(pair) + 7, price(pair, time), time, limit),
    trades: (pair, from, to) =>
      tradesBetween(pair, seedOfPair(pair) + 3, (time) => price(pair, time), from, to),
    candles: (pair, interval, from, to, now) => {
      const candleStarts = candleStartsOf(interval);
      const candles: Candle[] = [];
      if (!candleStarts) return candles;
      const oldest = Math.max(from, pair.listedAt);
      let start = candleStarts.startOf(Math.min(to, now));
      while (start >= oldest && candles.length < maxCandles) {
        candles.push(createCandle(pair, start, Math.min(now, candleStarts.after(start))));
        start = candleStarts.startOf(start - 1);
      }
      return candles.toReversed();
    },
    funding: (pair, time) => {
      const nextTime = (Math.floor(time / fundingPeriod) + 1) * fundingPeriod;
      return {
        indexPrice: price(pair, time),
        markPrice: priceOn({ pair, kind: 'mark' }, time),
        nextRate: fundingRate(pair, nextTime),
        nextTime,
      };
    },
    averageFunding: (pair, dayCount, time) => {
      const lastPeriod = Math.floor(time / fundingPeriod);
      const count = (dayCount * DAY) / fundingPeriod;
      let sum = 0;
      for (let i = 0; i < count; i += 1) sum += fundingRate(pair, (lastPeriod - i) * fundingPeriod);
      return Number((sum / count).toFixed(8));
    },
  };
};
