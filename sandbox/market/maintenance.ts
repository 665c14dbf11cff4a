/** Somebody is always at work somewhere. */
const maintained = new Set(['DOT/BTC', 'DOT.PERP/USDT']);

/** Whether a pair can't be traded now, by its key. */
export const isMaintained = (symbol: string): boolean => maintained.has(symbol);
