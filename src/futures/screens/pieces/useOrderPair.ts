import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import type { SimpleFuturesOrder } from '../../oneClick/oneClickOrder';

/** The pair that a position is traded in, and the one by whose name and prices the user knows it. */
export const useOrderPair = ({ base, quote, symbolForUI, symbolMode }: SimpleFuturesOrder) => {
  const pair = useSymbolWithDefault(`${base}/${quote}`);
  const shown = useSymbolWithDefault(`${symbolForUI.base}/${symbolForUI.quote}`);
  return { pair, shown, coin: pair.quoteDisplay, isInverted: symbolMode === GridFuturesMode.coin_m };
};
