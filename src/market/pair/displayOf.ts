import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { ExchangeSymbolType } from '@/network/edition/edition';

/**
 * Display names and properties of a pair. `isLeverage`: its base is a leveraged token. An unlisted pair keeps its names, and is
 * treated as a spot pair.
 */
export const displayOf = (base: string, quote: string) => {
  const pair = SymbolDataProvider.getSymbol(base, quote);
  return {
    baseDisplay: pair?.baseDisplay || base,
    quoteDisplay: pair?.quoteDisplay || quote,
    isLeverage: pair?.isLeverage ?? false,
    type: pair?.symbolType ?? ExchangeSymbolType.unknown,
    isSpot: pair?.isSpot ?? true,
  };
};
