import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';

type Named = Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay' | 'options'>;

/** The coins of a pair as users read them. A coin-margined perpetual is shown the other way round: BTC / USDT. */
export const shownCoins = (symbol: Named): { coin: string; quote: string } => {
  const { baseDisplay, quoteDisplay } = symbol;
  return SymbolUtils.isFuturesCMSymbol(symbol)
    ? { coin: quoteDisplay, quote: baseDisplay }
    : { coin: baseDisplay, quote: quoteDisplay };
};

/** The same in one word: "BTC/USDT". */
export const shownPair = (symbol: Named): string => {
  const { coin, quote } = shownCoins(symbol);
  return `${coin}/${quote}`;
};
