import { noise } from './noise';

/** The coins that are traded against USDT: about where their price lies, its decimals, and a day's volume. */
const coins: Record<string, [price: number, decimals: number, volume: number]> = {
  BTC: [68_000, 2, 21_000],
  ETH: [2_600, 2, 310_000],
  BNB: [590, 1, 240_000],
  SOL: [155, 2, 3_100_000],
  XRP: [0.54, 4, 410_000_000],
  DOGE: [0.12, 5, 1_900_000_000],
  ADA: [0.35, 4, 130_000_000],
  TON: [5.2, 3, 18_000_000],
  AVAX: [27, 2, 3_400_000],
  LINK: [11.5, 3, 6_100_000],
  DOT: [4.3, 3, 8_200_000],
  LTC: [70, 2, 900_000],
};

const SECOND = 1000;
const HOUR = 3_600 * SECOND;
const DAY = 24 * HOUR;

/** How far a price swings, and how long a swing takes: slow tides carry small ripples. */
const swings: [size: number, duration: number][] = [
  [0.12, 40 * DAY],
  [0.04, 4 * DAY],
  [0.012, 7 * HOUR],
  [0.003, HOUR / 2],
  [0.0006, HOUR / 20],
  [0.0002, 7 * SECOND],
];

export interface Ticker {
  base: string;
  quote: string;
  price: number;
  /** Over 24 hours, as a fraction. */
  change: number;
  high: number;
  low: number;
  baseVolume: number;
  quoteVolume: number;
}

export interface Market {
  pairs: { base: string; quote: string }[];
  /** The price of a coin in USDT at a time; nothing for a coin that is not traded. */
  price: (base: string, time: number) => number | undefined;
  ticker: (base: string, time: number) => Ticker | undefined;
}

/** A market in which the same seed and time always give the same prices. */
export const createMarket = (seed: number): Market => {
  const names = Object.keys(coins);

  const price: Market['price'] = (base, time) => {
    const coin = coins[base];
    if (!coin) return undefined;
    const [middle, decimals] = coin;
    const coinSeed = seed * 1000 + names.indexOf(base) * 10;
    const swing = swings.reduce((sum, [size, span], i) => sum + size * noise(coinSeed + i, time / span), 0);
    return Number((middle * Math.exp(swing)).toFixed(decimals));
  };

  return {
    pairs: names.map((base) => ({ base, quote: 'USDT' })),
    price,
    ticker: (base, time) => {
      const latest = price(base, time);
      const open = price(base, time - DAY);
      if (latest === undefined || open === undefined) return undefined;
      const day = Array.from({ length: 48 }, (_, i) => price(base, time - (i * DAY) / 48) ?? latest);
      const volume = (coins[base]?.[2] ?? 0) * (1 + 0.3 * noise(seed, time / DAY));
      return {
        base,
        quote: 'USDT',
        price: latest,
        change: latest / open - 1,
        high: Math.max(open, ...day),
        low: Math.min(open, ...day),
        baseVolume: Math.round(volume),
        quoteVolume: Math.round(volume * latest),
      };
    },
  };
};
