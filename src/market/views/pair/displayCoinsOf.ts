import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';

type NamedPair = Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay' | 'options'>;

/** Displayed coins of a pair. Those of a coin-margined perpetual are swapped: "BTC" and "USDT". */
export const displayCoinsOf = (symbol: NamedPair): { coin: string; quote: string } => {
  const { baseDisplay, quoteDisplay } = symbol;
  return SymbolUtils.isFuturesCMSymbol(symbol)
    ? { coin: quoteDisplay, quote: baseDisplay }
    : { coin: baseDisplay, quote: quoteDisplay };
};

/** Displayed name of a pair, such as "BTC/USDT". */
export const displayNameOf = (symbol: NamedPair): string => {
  const { coin, quote } = displayCoinsOf(symbol);
  return `${coin}/${quote}`;
};
