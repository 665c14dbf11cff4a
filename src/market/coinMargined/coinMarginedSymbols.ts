import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { dollarMarginCoins } from '@/market/pair/futuresModeOf';
import { SymbolUtils } from '@/market/pair/SymbolUtils';

// Kinds of perpetuals, by the coin of their margin:
// - dollar-margined: "BTC.PERP/USDT"
// - coin-margined (CM): "USDT.PERP/BTC", the same market with a margin in bitcoin. Stored keys can also be "BTC.PERP/USDT_CM".
// - coin by coin: "ETH.PERP/BTC", a pair of two coins, which only exists with a margin in a coin

/** Suffix of a stored key that selects the coin-margined perpetual. */
export const coinMarginedSuffix = '_CM';

/** Whether a futures pair is coin-margined or coin by coin. `SymbolUtils.isFuturesCMSymbol` excludes the latter. */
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

/** Finds the futures pair of a stored key, which can be of any kind. Undefined if the pair is unknown. */
export const symbolTransToCMSymbolInfo = (key: string): ExchangeSymbol | undefined => {
  if (!key.endsWith(coinMarginedSuffix)) return SymbolDataProvider.getSymbol(key);
  const pairKey = key.slice(0, -coinMarginedSuffix.length);
  const pair = SymbolDataProvider.getSymbol(pairKey);
  const isDollarMargined = !isCMOrCoinByCoinSymbol(pairKey);
  // The suffix only changes dollar-margined pairs. All others already have a margin in a coin.
  return pair && isDollarMargined ? transToCMSymbol(pair) : pair;
};
