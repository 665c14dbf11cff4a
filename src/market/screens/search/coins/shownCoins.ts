import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/catalogue/SymbolUtils';

/** The coins of a pair as users read them. A coin-margined perpetual is shown the other way round: BTC / USDT. */
export const shownCoins = (
  symbol: Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay' | 'options'>,
): { coin: string; quote: string } => {
  const { baseDisplay, quoteDisplay } = symbol;
  return SymbolUtils.isFuturesCMSymbol(symbol)
    ? { coin: quoteDisplay, quote: baseDisplay }
    : { coin: baseDisplay, quote: quoteDisplay };
};
