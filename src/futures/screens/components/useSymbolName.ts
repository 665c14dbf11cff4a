import { useSymbolInfo } from '@/market/catalogue/useSymbols';
import { useSymbolDisplayName } from '@/order/views/filter/filterSymbols';

/** Returns the display name of a pair, or its key if the catalogue lacks it. */
export const useSymbolName = (key: string): string => {
  const nameOf = useSymbolDisplayName();
  const symbol = useSymbolInfo(key);
  return symbol ? nameOf(symbol) : key;
};
