import { named } from '@/network/named';
import { Constants } from '@/platform/build/constants';

/** The editions and products of the maker, as the servers know them. */
export const PRODUCT_TYPE = {
  VELKOR: 'velkor',
  HM: 'hollowmere',
  DUNRA: 'dunra',
  VELKOR_COL: 'velkor_col',
  VELKOR_DEV: 'velkor.dev',
  DUNRA_TW: 'dunra.tw',
  VELKOR_LITE: 'velkorlite',
  VELKOR_CN: 'velkor.cn',
  VELKOR_SG: 'velkor.sg',
  VELKOR_US: 'velkor.us',
  VELKOR_US_V2: 'velkor.us.v2',
  ORLIM: 'orlim',
  VELKOR_KOL: 'velkor.kol',
  VELKOR_PAY: 'velkor.pay',
} as const;
export type PRODUCT_TYPE = (typeof PRODUCT_TYPE)[keyof typeof PRODUCT_TYPE];

export const getProductType = (): PRODUCT_TYPE =>
  Constants.isDunra ? PRODUCT_TYPE.DUNRA : PRODUCT_TYPE.VELKOR;

/** The text by which the servers of pictures know the app. */
export const createUserAgent = (): string => `${getProductType()}/${Constants.version} (${Constants.os})`;

/** Whether this is the main edition. */
export const isVelkor = (): boolean => !Constants.isDunra;

/** The user's accounts, each with the token that signs for it: of bots and spot trading, and of futures. */
export const AccountTradeType = named('bot', 'trader');
export type AccountTradeType = keyof typeof AccountTradeType;

export const ExchangeSymbolType = named(
  'spot',
  'leveraged_coin',
  'swap_binance',
  'cm_swap_binance',
  'future_perpetual',
  'meme',
  'unknown',
);
