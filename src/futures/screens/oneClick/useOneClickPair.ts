import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';

/** The traded pair of a position, and the pair that is displayed for it. */
export const useOneClickPair = ({ base, quote, symbolForUI, symbolMode }: OneClickPosition) => {
  const pair = useSymbolWithDefault(`${base}/${quote}`);
  const shown = useSymbolWithDefault(`${symbolForUI.base}/${symbolForUI.quote}`);
  return { pair, shown, coin: pair.quoteDisplay, isInverted: symbolMode === GridFuturesMode.coin_m };
};
