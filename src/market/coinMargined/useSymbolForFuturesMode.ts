import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbol } from '@/market/catalogue/useSymbols';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';

/** Returns the pair whose name and decimals are displayed: BTC/USDT for the perpetual with a margin in BTC. */
export const useSymbolForFuturesMode = (
  symbol: ExchangeSymbol,
  mode: GridFuturesMode = GridFuturesMode.normal,
): ExchangeSymbol => {
  const isInverted = mode === GridFuturesMode.coin_m;
  // The last argument enables updates. Only coin-margined pairs need them, as others are returned unchanged.
  const displayed = useSymbol(`${symbol.quote}.PERP`, symbol.base.split('.')[0], isInverted);
  return (isInverted && displayed) || symbol;
};
