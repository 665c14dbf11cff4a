import { stringEnum } from '@/network/stringEnum';

/** Names of the lists on market pages. */
export const TickerPageName = stringEnum(
  'USDT',
  /** The user's favourites. */
  'PICKS',
  'FUTURE_PERPETUAL_USDT',
  'FUTURE_COIN_STANDARD',
  'FUTURE_PROP_TRADING',
  'FUTURE_US_STOCK_TOKEN',
  'RWA_US_STOCK_TOKEN',
  'SNAR_LOW_PICKS',
  'SNAR_LOW_RANK',
);
export type TickerPageName = keyof typeof TickerPageName;
