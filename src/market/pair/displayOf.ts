import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { ExchangeSymbolType } from '@/network/edition/edition';

/** Display names and properties of a pair, with defaults if it isn't listed. */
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
