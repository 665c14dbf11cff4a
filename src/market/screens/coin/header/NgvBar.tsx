import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import { CoinMarketNav } from './CoinMarketNav';
import { relatedSymbols } from './relatedSymbols';

/** The bar of a pair's page. A pair of the demo currency stays by itself. */
export const NgvBar = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const { spotSymbolData, futurePSymbolData } = useSymbolAll();
  const all = [...spotSymbolData.symbols, ...futurePSymbolData.symbols];
  return (
    <CoinMarketNav
      symbol={symbol}
      relatedSymbols={relatedSymbols(symbol, all)}
      enableChangeSymbol={!symbol.symbol.includes(VIRTUAL_CURRENCY)}
    />
  );
};
