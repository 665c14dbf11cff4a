export interface Coin {
  /** About where the price in USDT lies. */
  price: number;
  /** Of the price. */
  decimals: number;
  /** About how many coins change hands in a day. */
  volume: number;
}

/** The coins that are traded against USDT. New ones go to the end: a coin's place is part of its prices' seed. */
export const coins = new Map<string, Coin>([
  ['BTC', { price: 68_000, decimals: 2, volume: 21_000 }],
  ['ETH', { price: 2_600, decimals: 2, volume: 310_000 }],
  ['BNB', { price: 590, decimals: 1, volume: 240_000 }],
  ['SOL', { price: 155, decimals: 2, volume: 3_100_000 }],
  ['XRP', { price: 0.54, decimals: 4, volume: 410_000_000 }],
  ['DOGE', { price: 0.12, decimals: 5, volume: 1_900_000_000 }],
  ['ADA', { price: 0.35, decimals: 4, volume: 130_000_000 }],
  ['TON', { price: 5.2, decimals: 3, volume: 18_000_000 }],
  ['AVAX', { price: 27, decimals: 2, volume: 3_400_000 }],
  ['LINK', { price: 11.5, decimals: 3, volume: 6_100_000 }],
  ['DOT', { price: 4.3, decimals: 3, volume: 8_200_000 }],
  ['LTC', { price: 70, decimals: 2, volume: 900_000 }],
]);
