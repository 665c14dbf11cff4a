/** The pairs by which a coin can be priced or traded, the best first. */
export const getCommonSymbols = (coin: string): string[] => [
  `${coin}/USDT`,
  `${coin}/BTC`,
  `${coin}/ETH`,
  `BTC/${coin}`,
  `BTC.PERP/${coin}`,
];
