import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/catalogue/SymbolUtils';
import { useFuturesIndexMap } from './useFuturesIndexMap';

/** The next funding rates by pair. A coin-margined perpetual is shown the other way round, and so is its rate. */
export const useShownFundingRates = (
  symbolList: readonly ExchangeSymbol[],
  enable: boolean,
): ReadonlyMap<string, number> => {
  const rates = new Map(useFuturesIndexMap({ symbolList, enable }));
  for (const symbol of symbolList) {
    const rate = SymbolUtils.isFuturesCMSymbol(symbol) ? rates.get(symbol.symbol) : undefined;
    if (rate !== undefined) rates.set(symbol.symbol, -rate);
  }
  return rates;
};
