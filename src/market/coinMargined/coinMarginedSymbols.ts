import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { marginDollars } from '@/market/pair/futuresModeOf';
import { SymbolUtils } from '@/market/pair/SymbolUtils';

/** Follows the key of a perpetual whose coin-margined form is meant: "BTC.PERP/USDT_CM". */
export const coinMarginedMark = '_CM';

/** Whether a futures pair's margin is a coin: "USDT.PERP/BTC", "ETH.PERP/BTC", "BTC.PERP/USDT_CM". */
export const isCMOrCoinByCoinSymbol = (symbol: string): boolean => {
  if (symbol.endsWith(coinMarginedMark)) return true;
  const [base = '', quote = ''] = symbol.split('/');
  return base.endsWith('.PERP') && !marginDollars.has(quote);
};

/** The coin-margined form of a perpetual; nothing for a pair that has none. */
export const transToCMSymbol = (symbol: ExchangeSymbol): ExchangeSymbol | undefined => {
  if (SymbolUtils.isFuturesCMSymbol(symbol)) return symbol;
  const inverted = SymbolDataProvider.getSymbol(`${symbol.quote}.PERP`, symbol.base.replace(/\.PERP$/, ''));
  return inverted && SymbolUtils.isFuturesCMSymbol(inverted) ? inverted : undefined;
};

/** The pair that a futures pair's text means, in the margin form that it means; nothing for an unknown one. */
export const symbolTransToCMSymbolInfo = (text: string): ExchangeSymbol | undefined => {
  const isMarked = text.endsWith(coinMarginedMark);
  const key = isMarked ? text.slice(0, -coinMarginedMark.length) : text;
  const symbol = SymbolDataProvider.getSymbol(key);
  return symbol && isMarked && !isCMOrCoinByCoinSymbol(key) ? transToCMSymbol(symbol) : symbol;
};
