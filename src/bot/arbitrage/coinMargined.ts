// Futures-spot arbitrage (FSA) with coin-margined perpetuals (CM).

interface SupportedCoin {
  spotCoin: string;
  /** Name in requests. "BTC.CMSWAP/USD" is the pair that the catalogue calls "USDT.PERP/BTC". */
  swapCoin: string;
  displayName: string;
}

const swapSuffix = '.CMSWAP';

export const CM_FSASupportCoins: readonly SupportedCoin[] = ['BTC', 'ETH', 'BNB'].map((coin) => ({
  spotCoin: coin,
  swapCoin: coin + swapSuffix,
  displayName: coin,
}));
export const CM_FSASupportQuotes: readonly SupportedCoin[] = ['USDT', 'BUSD', 'USDC'].map((coin) => ({
  spotCoin: coin,
  swapCoin: 'USD',
  displayName: coin,
}));

export const CM_FSA_coinToDisplay = (coin: string): string =>
  coin.endsWith(swapSuffix) ? coin.slice(0, -swapSuffix.length) : coin;

/** Value of one contract in dollars. */
export const CM_Per_Contract_Price = (coin: string): number =>
  CM_FSA_coinToDisplay(coin) === 'BTC' ? 100 : 10;

/** Minimum investment in dollars. */
export const CM_FSAMinInvest = ({ spotCoin }: Pick<SupportedCoin, 'spotCoin'>): number =>
  spotCoin === 'BTC' ? 200 : 100;

/** Minimum reduction in dollars: one contract. */
export const CM_FSAMinReduce = ({ spotCoin }: Pick<SupportedCoin, 'spotCoin'>): string =>
  String(CM_Per_Contract_Price(spotCoin));
