// Arbitrage against perpetuals that are paid in their own coin.

interface SupportedCoin {
  spotCoin: string;
  /** As the perpetual market names it. */
  swapCoin: string;
  displayName: string;
}

const ending = '.CMSWAP';

export const CM_FSASupportCoins: readonly SupportedCoin[] = ['BTC', 'ETH', 'BNB'].map((coin) => ({
  spotCoin: coin,
  swapCoin: coin + ending,
  displayName: coin,
}));
export const CM_FSASupportQuotes: readonly SupportedCoin[] = ['USDT', 'BUSD', 'USDC'].map((coin) => ({
  spotCoin: coin,
  swapCoin: 'USD',
  displayName: coin,
}));

export const CM_FSA_coinToDisplay = (coin: string): string =>
  coin.endsWith(ending) ? coin.slice(0, -ending.length) : coin;

/** What one contract is worth, in dollars. */
export const CM_Per_Contract_Price = (coin: string): number =>
  CM_FSA_coinToDisplay(coin) === 'BTC' ? 100 : 10;

export const CM_FSAMinInvest = ({ spotCoin }: Pick<SupportedCoin, 'spotCoin'>): number =>
  spotCoin === 'BTC' ? 200 : 100;

export const CM_FSAMinReduce = ({ spotCoin }: Pick<SupportedCoin, 'spotCoin'>): string =>
  String(CM_Per_Contract_Price(spotCoin));
