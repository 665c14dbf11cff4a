import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import { CoinMarketNav } from './CoinMarketNav';
import { relatedSymbols } from './relatedSymbols';

/** Navigation bar of a pair's page. Pairs of the demo currency have no list of other markets. */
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
