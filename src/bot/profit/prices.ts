/** Latest prices by pair, such as "BTC/USDT". */
export interface Prices {
  get: (symbol: string) => { latest: number } | undefined;
}

/** A pair whose price is needed. */
export interface SymbolEntry {
  base: string;
  quote: string;
  /** Id of the market. Empty for the app's own exchange. */
  market: string;
}

/** Exchange rate between two coins, from their pair in either direction. Undefined if unknown. */
export const rateOf = (prices: Prices, coin: string, target: string): number | undefined => {
  if (coin === target) return 1;
  const direct = prices.get(`${coin}/${target}`)?.latest;
  const reverse = prices.get(`${target}/${coin}`)?.latest;
  return direct || (reverse ? 1 / reverse : undefined);
};

/** Price of a coin in another one, by way of a third coin if there is no direct pair. `NaN` if unknown. */
export const priceIn = (
  prices: Prices,
  coin: string,
  target: string,
  intermediateCoins: readonly string[],
): number => {
  const directRate = rateOf(prices, coin, target);
  if (directRate) return directRate;
  const indirectRates = intermediateCoins.map(
    (intermediate) => (rateOf(prices, coin, intermediate) ?? 0) * (rateOf(prices, intermediate, target) ?? 0),
  );
  return indirectRates.find(Boolean) || Number.NaN;
};
