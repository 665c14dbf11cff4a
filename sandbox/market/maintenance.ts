// Lists the simulated pairs under maintenance.

/** Pairs that are always under maintenance. */
const maintained = new Set(['DOT/BTC', 'DOT.PERP/USDT']);

/** Whether trading in a pair is suspended. */
export const isMaintained = (symbol: string): boolean => maintained.has(symbol);
