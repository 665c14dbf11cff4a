/** The exchange's own market with spot pairs and perpetuals. Used as the default. */
export const EXCHANGE_VIZEDIR2 = 'velkor.v2';
/** The same market, as some servers call it for perpetuals. */
export const EXCHANGE_VELKOR_SWAP = 'velkor.binance.swap';

export const getDefaultExchange = (): string => EXCHANGE_VIZEDIR2;

export const isOwnExchange = (market: string): boolean =>
  market === EXCHANGE_VIZEDIR2 || market === EXCHANGE_VELKOR_SWAP;

/** Item of a ticker subscription that selects all pairs of the market. */
export const ALL_EXCHANGE_SYMBOLS: Readonly<Record<string, never>> = Object.freeze({});
