import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';

/** The pair that a position is traded in, and the one by whose name and prices the user knows it. */
export const useOneClickPair = ({ base, quote, symbolForUI, symbolMode }: OneClickPosition) => {
  const pair = useSymbolWithDefault(`${base}/${quote}`);
  const shown = useSymbolWithDefault(`${symbolForUI.base}/${symbolForUI.quote}`);
  return { pair, shown, coin: pair.quoteDisplay, isInverted: symbolMode === GridFuturesMode.coin_m };
};
