import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { ExchangeSymbolType } from '@/network/edition/edition';

/** How a pair is called and what it is, also while the catalogue doesn't know it. */
export const displayOf = (base: string, quote: string) => {
  const known = SymbolDataProvider.getSymbol(base, quote);
  return {
    baseDisplay: known?.baseDisplay || base,
    quoteDisplay: known?.quoteDisplay || quote,
    isLeverage: known?.isLeverage ?? false,
    type: known?.symbolType ?? ExchangeSymbolType.unknown,
    isSpot: known?.isSpot ?? true,
  };
};
