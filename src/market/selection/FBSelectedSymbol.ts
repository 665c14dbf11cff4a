import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { GridFuturesMode } from '@/market/pair/GridFuturesMode';

/** Bots for which `setCurrentSpecialSymbol` can set a pair. */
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

  /** Sets the pair for only the next form that is opened, whatever its `symbolBotType`. The app doesn't use this at present. */
  setCurrentSpecialSymbol: (selection: SpecialSymbol) => {
    specialSymbol = selection;
  },
  takeCurrentSpecialSymbol: () => {
    const lastSpecialSymbol = specialSymbol;
    specialSymbol = undefined;
    return lastSpecialSymbol;
  },
};
