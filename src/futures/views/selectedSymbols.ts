import { useContext } from 'react';
import type { Slice } from '@/base/store/store';
import { useSlice } from '@/base/store/useSlice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/catalogue/SymbolUtils';
import { useSymbol } from '@/market/catalogue/useSymbols';
import { transToCMSymbol } from '@/market/coinMargined/coinMarginedSymbols';
import {
  exchangeSymbolInfo,
  futureCoinSymbolInfo,
  futureSymbolInfo,
  futureUsdtSymbolInfo,
} from '@/market/selection/selectedSymbols';
import { SFConfigContext } from './pageContexts';

/** A selected pair as the catalogue has it now, or as it was selected while the catalogue lacks it. */
const useSelected = (slice: Slice<ExchangeSymbol | null>): ExchangeSymbol | null => {
  const selected = useSlice(slice);
  const listed = useSymbol(selected?.base, selected?.quote);
  if (!selected || !listed) return selected;
  return SymbolUtils.isFuturesCMSymbol(selected) ? (transToCMSymbol(listed) ?? selected) : listed;
};

/** The spot pair; nothing until start-up has loaded it. */
export const useSelectSymbol = () => useSelected(exchangeSymbolInfo);
export const useSelectFutureSymbol = () => useSelected(futureSymbolInfo);
/** The pair of the futures tab whose margin is a coin, or of the one whose margin is USDT. */
export const useSelectFutureTabSymbol = (isCoin = false) =>
  useSelected(isCoin ? futureCoinSymbolInfo : futureUsdtSymbolInfo);

/** The pair that the page around has fixed, or else the selected one. */
export const useSFSymbolInContext = () => {
  const selected = useSelectFutureSymbol();
  return useContext(SFConfigContext).symbolInfo ?? selected;
};
