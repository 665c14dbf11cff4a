import { durationOf } from './intervals';
import { noise, random } from './noise';
import { type OrderBook, orderBookAt } from './orderBook';
import { type Pair, pairs } from './pairs';
import { swingAt, swingRange } from './swings';
import { type Trade, tradesBetween } from './trades';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const fundingPeriod = 8 * HOUR;

export interface Ticker {
  price: number;
  /** In USDT, of one base coin. */
  fiat: number;
  /** Over 24 hours, as a fraction. */
  change: number;
  high: number;
  low: number;
  baseVolume: number;
  quoteVolume: number;
}

export interface Candle {
  /** When it began, in milliseconds. */
  time: number;
  open: number;
  high: number;
  low: number;
  close: number;
  /** In the base coin. */
  volume: number;
}

/** What holds a perpetual to its coin's price. */
export interface Funding {
  indexPrice: number;
  markPrice: number;
  nextRate: number;
  nextTime: number;
}

/** Everything is worked out when it is asked for: a pair that nobody watches costs nothing. */
export interface Market {
  pairs: readonly Pair[];
  /** By its symbol, "BTC/USDT"; nothing for a pair that is not traded. */
  find: (symbol: string) => Pair | undefined;
  price: (pair: Pair, time: number) => number;
  ticker: (pair: Pair, time: number) => Ticker;
  /** At most `limit` levels on each side. */
  orderBook: (pair: Pair, time: number, limit: number) => OrderBook;
  /** After one time and up to another, the newest first. */
  trades: (pair: Pair, from: number, to: number) => Trade[];
  /**
   * The candles that begin between two times, the oldest first; `interval` is a code such as "15m". The candle that
   * holds `now` is still open, and later ones do not exist yet.
   */
  candles: (pair: Pair, interval: string, from: number, to: number, now: number) => Candle[];
  funding: (pair: Pair, time: number) => Funding;
}

const symbols = new Map(pairs.map((pair) => [pair.symbol, pair]));

/** A market in which the same seed and time always give the same prices. */
export const createMarket = (seed: number): Market => {
  const seedOf = (place: number) => seed * 100_000 + place * 10;
  const seedOfPair = (pair: Pair) => seedOf(pair.parts[0]?.place ?? 0) + pair.quote.length * 7_000_000;

  const price: Market['price'] = ({ parts, middle, decimals }, time) => {
    let swing = 0;
    for (const { place, power } of parts) swing += power * swingAt(seedOf(place), time);
    return Number((middle * Math.exp(swing)).toFixed(decimals));
  };

  /** Prices that hold all others between two times. */
  const range = ({ parts, middle, decimals }: Pair, from: number, to: number) => {
    let [low, high] = [0, 0];
    for (const { place, power } of parts) {
      const [least, most] = swingRange(seedOf(place), from, to);
      low += power * (power > 0 ? least : most);
      high += power * (power > 0 ? most : least);
    }
    const ticks = 10 ** decimals;
    return {
      low: Math.floor(middle * Math.exp(low) * ticks) / ticks,
      high: Math.ceil(middle * Math.exp(high) * ticks) / ticks,
    };
  };

  const dollars = (coin: string, time: number) => {
    const pair = symbols.get(`${coin}/USDT`);
    return pair ? price(pair, time) : 1;
  };

  const candle = (pair: Pair, time: number, duration: number, now: number): Candle => {
    const end = Math.min(time + duration, now);
    const { low, high } = range(pair, time, end);
    const [open, close] = [price(pair, time), price(pair, end)];
    const liveliness = 0.4 + 1.2 * random(seedOfPair(pair) + 8, Math.floor(time / duration));
    const volume = ((pair.volume * (end - time)) / DAY) * liveliness;
    return { time, open, high, low, close, volume: Number(volume.toPrecision(8)) };
  };

  return {
    pairs,
    find: (symbol) => symbols.get(symbol),
    price,
    ticker: (pair, time) => {
      const latest = price(pair, time);
      const baseVolume = pair.volume * (1 + 0.3 * noise(seedOfPair(pair) + 6, time / DAY));
      return {
        price: latest,
        fiat: latest * dollars(pair.quote, time),
        change: latest / price(pair, time - DAY) - 1,
        ...range(pair, time - DAY, time),
        baseVolume: Number(baseVolume.toPrecision(8)),
        quoteVolume: Number((baseVolume * latest).toPrecision(8)),
      };
    },
    orderBook: (pair, time, limit) => orderBookAt(pair, seedOfPair(pair) + 7, price(pair, time), time, limit),
    trades: (pair, from, to) =>
      tradesBetween(pair, seedOfPair(pair) + 3, (time) => price(pair, time), from, to),
    candles: (pair, interval, from, to, now) => {
      const duration = durationOf(interval);
      if (!duration) return [];
      const first = Math.ceil(Math.max(from, pair.listedAt) / duration) * duration;
      const count = Math.floor((Math.min(to, now) - first) / duration) + 1;
      return Array.from({ length: Math.max(0, count) }, (_, i) =>
        candle(pair, first + i * duration, duration, now),
      );
    },
    funding: (pair, time) => {
      const indexPrice = price(pair, time);
      const nextTime = (Math.floor(time / fundingPeriod) + 1) * fundingPeriod;
      const premium = 0.0003 * noise(seedOfPair(pair) + 9, time / HOUR);
      return {
        indexPrice,
        markPrice: Number((indexPrice * (1 + premium)).toFixed(pair.decimals)),
        nextRate: Number((0.0001 + 0.0002 * noise(seedOfPair(pair) + 5, nextTime / DAY)).toFixed(6)),
        nextTime,
      };
    },
  };
};
