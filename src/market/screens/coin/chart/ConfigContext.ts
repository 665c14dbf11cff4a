import { createContext } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** Actions that a page provides for its views. They do nothing by default. */
export const ConfigContext = createContext<{ changeSymbolInfo: (symbol: ExchangeSymbol) => void }>({
  changeSymbolInfo: () => {},
});
