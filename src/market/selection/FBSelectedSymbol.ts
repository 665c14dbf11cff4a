import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { GridFuturesMode } from '@/market/pair/GridFuturesMode';

/** Kind of bot whose form a page opens with a pair of its own, see `setCurrentSpecialSymbol`. */
export enum SymbolBotType {
  /** Futures grid. */
  GF = 'gf',
  /** Futures grid with a coin as margin. */
  GFCM = 'gfCM',
  /** Buys at regular intervals. */
  AIP = 'aip',
}

interface CoinMarginedGridSymbol {
  symbolInfo: ExchangeSymbol;
}
interface GridSymbol extends CoinMarginedGridSymbol {
  mode: GridFuturesMode;
}
/** Pair for the next form only. */
interface SpecialSymbol extends GridSymbol {
  symbolBotType: SymbolBotType;
}

let gridSymbol: GridSymbol | undefined;
let coinMarginedGridSymbol: CoinMarginedGridSymbol | undefined;
let specialSymbol: SpecialSymbol | undefined;

/**
 * Futures pairs with which the forms for new bots open. `GF` is the pair that the user selected last, `GFCM` the last pair for
 * forms that require a coin as margin.
 */
export const FBSelectedSymbol = {
  setGFSymbolInfo: (selection: GridSymbol) => {
    gridSymbol = selection;
  },
  getGFSymbolInfo: () => gridSymbol,

  setGFCMSymbolInfo: (selection: CoinMarginedGridSymbol) => {
    coinMarginedGridSymbol = selection;
  },
  getGFCMSymbolInfo: () => coinMarginedGridSymbol,

  /** After that, the forms open with the pairs of the trade pages. */
  clear: () => {
    gridSymbol = undefined;
    coinMarginedGridSymbol = undefined;
  },

  /**
   * Call this before opening a form to set its pair, without changing the pair that the user selected last. No page does at
   * present: they pass the pair to the form directly.
   */
  setCurrentSpecialSymbol: (selection: SpecialSymbol) => {
    specialSymbol = selection;
  },
  /** Returns the pair for the form that is being opened, and removes it. */
  takeCurrentSpecialSymbol: () => {
    const lastSpecialSymbol = specialSymbol;
    specialSymbol = undefined;
    return lastSpecialSymbol;
  },
};
