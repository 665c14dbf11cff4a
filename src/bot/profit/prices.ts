/** The latest prices by pair, "BTC/USDT". */
export interface Prices {
  get: (symbol: string) => { latest: number } | undefined;
}

/** A pair whose price a bot needs. */
export interface SymbolEntry {
  base: string;
  quote: string;
  /** The market's id. */
  market: string;
}

/** What one coin is worth in another, by their pair in either direction; nothing while that is unknown. */
export const rateOf = (prices: Prices, coin: string, target: string): number | undefined => {
  if (coin === target) return 1;
  const direct = prices.get(`${coin}/${target}`)?.latest;
  const reverse = prices.get(`${target}/${coin}`)?.latest;
  return direct || (reverse ? 1 / reverse : undefined);
};
