import { stringEnum } from '@/network/stringEnum';
import { Constants } from '@/platform/build/constants';

/** Names of all editions and products on the servers. */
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

/** The "User-Agent" header for image servers. */
export const createUserAgent = (): string => `${getProductType()}/${Constants.version} (${Constants.os})`;

/** Whether this is the main edition. The other one is Dunra. */
export const isVelkor = (): boolean => !Constants.isDunra;

/** The user's accounts. Each has its own token: `bot` for spot trading and bots, `trader` for futures. */
export const AccountTradeType = stringEnum('bot', 'trader');
export type AccountTradeType = keyof typeof AccountTradeType;

/** Types of pairs, as named by the servers. The app's perpetuals all have the type `future_perpetual`, not `swap_binance`. */
export const ExchangeSymbolType = stringEnum(
  'spot',
  'leveraged_coin',
  'swap_binance',
  'cm_swap_binance',
  'future_perpetual',
  'meme',
  'unknown',
);
