import { createContext } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** What the page around a pair's views can do for them. Outside such a page nothing happens. */
export const ConfigContext = createContext<{ changeSymbolInfo: (symbol: ExchangeSymbol) => void }>({
  changeSymbolInfo: () => {},
});
