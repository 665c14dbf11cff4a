import { useSlice } from '@/base/store/useSlice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbol } from '@/market/catalogue/useSymbols';
import { transToCMSymbol } from '@/market/coinMargined/coinMarginedSymbols';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { futureSymbolInfo } from '@/market/selection/selectedSymbols';

/** The selected pair with current catalogue data, or as it was stored if the catalogue lacks it. `null` until it is restored. */
export const useSelectFutureSymbol = (): ExchangeSymbol | null => {
  const selected = useSlice(futureSymbolInfo);
  const listed = useSymbol(selected?.base, selected?.quote);
  if (!selected || !listed) return selected;
  return SymbolUtils.isFuturesCMSymbol(selected) ? (transToCMSymbol(listed) ?? selected) : listed;
};
