import { SymbolUtils } from '../catalogue/SymbolUtils';

export const SnarlowUtils = {
  /** Whether a pair belongs to the meme-coin market. */
  isSnarlow: SymbolUtils.isMemeSymbol,
};
