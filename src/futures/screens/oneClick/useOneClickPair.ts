import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';

/**
 * The traded pair of a position (`pair`), and the one that the user sees (`displayedPair`). They differ for coin-margined pairs
 * (`isInverted`), whose traded price is 1 divided by the displayed one. `coin` is the coin of the margin.
 */
export const useOneClickPair = ({ base, quote, symbolForUI, symbolMode }: OneClickOrder) => {
  const pair = useSymbolWithDefault(`${base}/${quote}`);
  const displayedPair = useSymbolWithDefault(`${symbolForUI.base}/${symbolForUI.quote}`);
  return { pair, displayedPair, coin: pair.quoteDisplay, isInverted: symbolMode === GridFuturesMode.coin_m };
};
