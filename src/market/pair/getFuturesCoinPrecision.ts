const decimals = new Map([
  ['SOL', 4],
  ['ETH', 5],
  ['BTC', 6],
  ['PAXG', 4],
]);

/** Number of decimals for amounts in a futures margin coin. */
export const getFuturesCoinPrecision = (coin = 'USDT'): number => decimals.get(coin) ?? 2;
