import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';

/** Display name of a coin: "BTC" for "BTC" and "BTC.PERP". */
export const coinName = (coin: string): string =>
  SymbolDataProvider.getCoinDisplay(coin.split('.')[0] ?? coin);

/** Name of a pair by the codes of its coins, such as "BTC/USDT". If the pair's record is at hand, call `displayNameOf`. */
export const pairText = ({ base, quote }: { base: string; quote: string }): string =>
  `${coinName(base)}/${coinName(quote)}`;
