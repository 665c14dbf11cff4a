import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';

/** Display name of a coin: "BTC" for "BTC" and "BTC.PERP". */
export const coinName = (coin: string): string =>
  SymbolDataProvider.getCoinDisplay(coin.split('.')[0] ?? coin);

/** Such as "BTC/USDT". */
export const pairText = ({ base, quote }: { base: string; quote: string }): string =>
  `${coinName(base)}/${coinName(quote)}`;
