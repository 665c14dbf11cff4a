/** The exchange's own spot market. What names no market belongs to it. */
export const EXCHANGE_VIZEDIR2 = 'velkor.v2';
/** The exchange's own perpetual market. */
export const EXCHANGE_VELKOR_SWAP = 'velkor.binance.swap';

export const getDefaultExchange = (): string => EXCHANGE_VIZEDIR2;

/** Where a pair is traded, by the base that names it. */
export const getExchangeByBase = (base: string): string =>
  base.endsWith('.PERP') ? EXCHANGE_VELKOR_SWAP : getDefaultExchange();

/** As an item of a ticker subscription: every pair of the market. */
export const ALL_EXCHANGE_SYMBOLS: Readonly<Record<string, never>> = Object.freeze({});
