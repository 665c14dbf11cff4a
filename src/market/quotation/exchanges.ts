/** The exchange's own market, spot pairs and perpetuals alike. What names no market belongs to it. */
export const EXCHANGE_VIZEDIR2 = 'velkor.v2';
/** Another name of the same market, by which some servers know its perpetuals. */
export const EXCHANGE_VELKOR_SWAP = 'velkor.binance.swap';

export const getDefaultExchange = (): string => EXCHANGE_VIZEDIR2;

export const isOwnExchange = (market: string): boolean =>
  market === EXCHANGE_VIZEDIR2 || market === EXCHANGE_VELKOR_SWAP;

/** As an item of a ticker subscription: every pair of the market. */
export const ALL_EXCHANGE_SYMBOLS: Readonly<Record<string, never>> = Object.freeze({});
