import { stringEnum } from '@/network/stringEnum';

/** Names of the lists on market pages. */
export const TickerPageName = stringEnum(
  /** Spot pairs with the quote coin USDT. */
  'USDT',
  /** The user's favourites. */
  'PICKS',
  'FUTURE_PERPETUAL_USDT',
  /** Perpetuals whose margin is the traded coin. */
  'FUTURE_COIN_STANDARD',
  /** Futures that the user trades with funds of the exchange. */
  'FUTURE_PROP_TRADING',
  /** Perpetuals of US stock tokens. */
  'FUTURE_US_STOCK_TOKEN',
  /** US stock tokens on the spot market. RWA: real-world assets. */
  'RWA_US_STOCK_TOKEN',
  /** The user's favourites among meme coins. */
  'SNAR_LOW_PICKS',
  /** All meme coins. */
  'SNAR_LOW_RANK',
);
export type TickerPageName = keyof typeof TickerPageName;
