import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { GridFuturesMode } from '@/market/pair/GridFuturesMode';

/** Bots whose form can open with a specific pair. */
export enum SymbolBotType {
  GF = 'gf',
  /** Futures grid with a coin as margin. */
  GFCM = 'gfCM',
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

/** Pairs with which the forms for new futures bots open. */
export const FBSelectedSymbol = {
  setGFSymbolInfo: (chosen: GridSymbol) => {
    gridSymbol = chosen;
  },
  getGFSymbolInfo: () => gridSymbol,

  setGFCMSymbolInfo: (chosen: CoinMarginedGridSymbol) => {
    coinMarginedGridSymbol = chosen;
  },
  getGFCMSymbolInfo: () => coinMarginedGridSymbol,

  /** After that, the forms open with the pairs of the trade pages. */
  clear: () => {
    gridSymbol = undefined;
    coinMarginedGridSymbol = undefined;
  },

  /** Sets the pair for only the next form that is opened. */
  setCurrentSpecialSymbol: (chosen: SpecialSymbol) => {
    specialSymbol = chosen;
  },
  takeCurrentSpecialSymbol: () => {
    const lastSpecialSymbol = specialSymbol;
    specialSymbol = undefined;
    return lastSpecialSymbol;
  },
};
