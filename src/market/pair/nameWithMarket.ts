import type { Translate } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { SymbolUtils } from './SymbolUtils';

/**
 * Name of a pair for texts without other context: "BTC/USDT" is the spot pair, "BTC/USDT Perp" its perpetual. Coin-margined pairs
 * are named after their quote coin: the BTC perpetual is "USDT.PERP/BTC".
 */
export const nameWithMarket = (symbol: ExchangeSymbol, st: Translate): string => {
  const { baseDisplay, quoteDisplay, symbolType } = symbol;
  if (SymbolUtils.isFuturesCMSymbol(symbol)) return `${quoteDisplay} ${st('symbol.perp.coin.display')}`;
  const pairName = `${baseDisplay}/${quoteDisplay}`;
  return symbolType === ExchangeSymbolType.future_perpetual
    ? `${pairName} ${st('futures_perpetual_short')}`
    : pairName;
};
