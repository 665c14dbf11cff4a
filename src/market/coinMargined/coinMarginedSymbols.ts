import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { dollarMarginCoins } from '@/market/pair/futuresModeOf';
import { SymbolUtils } from '@/market/pair/SymbolUtils';

// Bitcoin has two perpetuals: "BTC.PERP/USDT" with a margin in dollars, and "USDT.PERP/BTC" with a margin in bitcoin.

/** Suffix of a stored key that selects the coin-margined perpetual: "BTC.PERP/USDT_CM" means "USDT.PERP/BTC". */
export const coinMarginedSuffix = '_CM';

/**
 * Whether the margin of a futures pair is a coin, as for "USDT.PERP/BTC" and "BTC.PERP/USDT_CM". Unlike
 * `SymbolUtils.isFuturesCMSymbol`, also returns true for pairs of two coins, such as "ETH.PERP/BTC".
 */
export const isCMOrCoinByCoinSymbol = (symbol: string): boolean => {
  if (symbol.endsWith(coinMarginedSuffix)) return true;
  const [base = '', quote = ''] = symbol.split('/');
  return base.endsWith('.PERP') && !dollarMarginCoins.has(quote);
};

/** Finds the coin-margined pair for a perpetual: "USDT.PERP/BTC" for "BTC.PERP/USDT". Undefined if there is none. */
export const transToCMSymbol = (symbol: ExchangeSymbol): ExchangeSymbol | undefined => {
  if (SymbolUtils.isFuturesCMSymbol(symbol)) return symbol;
  const inverted = SymbolDataProvider.getSymbol(`${symbol.quote}.PERP`, symbol.base.replace(/\.PERP$/, ''));
  return inverted && SymbolUtils.isFuturesCMSymbol(inverted) ? inverted : undefined;
};

/** Finds the futures pair of a stored key, whether its margin is in dollars or in a coin. Undefined if the pair is unknown. */
export const symbolTransToCMSymbolInfo = (text: string): ExchangeSymbol | undefined => {
  const hasCoinMarginedSuffix = text.endsWith(coinMarginedSuffix);
  const key = hasCoinMarginedSuffix ? text.slice(0, -coinMarginedSuffix.length) : text;
  const symbol = SymbolDataProvider.getSymbol(key);
  // "USDT.PERP/BTC_CM" already names the coin-margined pair, and "ETH.PERP/BTC" exists with one kind of margin only.
  if (!symbol || !hasCoinMarginedSuffix || isCMOrCoinByCoinSymbol(key)) return symbol;
  return transToCMSymbol(symbol);
};
