/** Id of the app's own exchange with its spot pairs and perpetuals. Used as the default. */
export const EXCHANGE_VIZEDIR2 = 'velkor.v2';
/** The same exchange, as some servers call it for perpetuals. */
export const EXCHANGE_VELKOR_SWAP = 'velkor.binance.swap';

export const getDefaultExchange = (): string => EXCHANGE_VIZEDIR2;

export const isOwnExchange = (id: string): boolean => id === EXCHANGE_VIZEDIR2 || id === EXCHANGE_VELKOR_SWAP;

/** Item of a ticker subscription that selects all pairs of the exchange. */
export const ALL_EXCHANGE_SYMBOLS: Readonly<Record<string, never>> = Object.freeze({});
