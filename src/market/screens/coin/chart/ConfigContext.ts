import { createContext } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** Lets views of a pair's page switch it to another pair. Does nothing outside of such a page. */
export const ConfigContext = createContext<{ changeSymbolInfo: (symbol: ExchangeSymbol) => void }>({
  changeSymbolInfo: () => {},
});
