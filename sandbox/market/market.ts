import { type Coin, coins } from './coins';
import { noise } from './noise';
import { type OrderBook, orderBookAt } from './orderBook';

const SECOND = 1000;
const HOUR = 3_600 * SECOND;
const DAY = 24 * HOUR;

/** How far a price swings, and how long a swing takes: slow tides carry small ripples. */
const tides: [size: number, duration: number][] = [
  [0.12, 40 * DAY],
  [0.04, 4 * DAY],
  [0.012, 7 * HOUR],
  [0.003, HOUR / 2],
];
const ripples: [size: number, duration: number][] = [
  [0.0006, HOUR / 20],
  [0.0002, 7 * SECOND],
];
/** More than all ripples together. */
const rippleSize = 0.001;

export interface Pair {
  base: string;
  quote: string;
}

export interface Ticker extends Pair {
  price: number;
  /** Over 24 hours, as a fraction. */
  change: number;
  high: number;
  low: number;
  baseVolume: number;
  quoteVolume: number;
}

/** Coins are named by their sign, prices are in USDT; there is nothing for a coin that is not traded. */
export interface Market {
  pairs: Pair[];
  price: (base: string, time: number) => number | undefined;
  ticker: (base: string, time: number) => Ticker | undefined;
  /** At most `limit` levels on each side. */
  orderBook: (base: string, time: number, limit: number) => OrderBook | undefined;
}

const swing = (swings: typeof tides, seed: number, time: number) =>
  swings.reduce((sum, [size, duration], i) => sum + size * noise(seed + i, time / duration), 0);
const priceOf = ({ price, decimals }: Coin, change: number) =>
  Number((price * Math.exp(change)).toFixed(decimals));

/** A market in which the same seed and time always give the same prices. */
export const createMarket = (seed: number): Market => {
  const names = [...coins.keys()];
  const seedOf = (base: string) => seed * 1000 + names.indexOf(base) * 10;

  const tide = (base: string, time: number) => swing(tides, seedOf(base), time);
  const ripple = (base: string, time: number) => swing(ripples, seedOf(base) + tides.length, time);

  const price: Market['price'] = (base, time) => {
    const coin = coins.get(base);
    return coin && priceOf(coin, tide(base, time) + ripple(base, time));
  };

  return {
    pairs: names.map((base) => ({ base, quote: 'USDT' })),
    price,
    ticker: (base, time) => {
      const coin = coins.get(base);
      const latest = price(base, time);
      const open = price(base, time - DAY);
      if (!coin || latest === undefined || open === undefined) return undefined;
      // The quickest tide turns each half hour, so its turns hold the day's highest and lowest point.
      const halfHour = Math.floor((2 * time) / HOUR);
      const turns = Array.from({ length: 49 }, (_, i) => tide(base, ((halfHour - i) * HOUR) / 2));
      turns.push(tide(base, time));
      const volume = coin.volume * (1 + 0.3 * noise(seedOf(base) + 6, time / DAY));
      return {
        base,
        quote: 'USDT',
        price: latest,
        change: latest / open - 1,
        high: priceOf(coin, Math.max(...turns) + rippleSize),
        low: priceOf(coin, Math.min(...turns) - rippleSize),
        baseVolume: Math.round(volume),
        quoteVolume: Math.round(volume * latest),
      };
    },
    orderBook: (base, time, limit) => {
      const coin = coins.get(base);
      const latest = price(base, time);
      if (!coin || latest === undefined) return undefined;
      return orderBookAt(coin, seedOf(base) + 7, latest, time, limit);
    },
  };
};
