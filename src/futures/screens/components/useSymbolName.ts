import { useSymbolInfo } from '@/market/catalogue/useSymbols';
import { useSymbolDisplayName } from '@/order/views/filter/filterSymbols';

/** A pair as records name it; one that the catalogue lacks goes by its key. */
export const useSymbolName = (key: string): string => {
  const nameOf = useSymbolDisplayName();
  const symbol = useSymbolInfo(key);
  return symbol ? nameOf(symbol) : key;
};
