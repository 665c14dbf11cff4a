const decimals = new Map([
  ['SOL', 4],
  ['ETH', 5],
  ['BTC', 6],
  ['PAXG', 4],
]);

/** Decimals with which amounts of a futures margin coin are shown. */
export const getFuturesCoinPrecision = (coin = 'USDT'): number => decimals.get(coin) ?? 2;
