import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { GridFuturesMode } from '@/market/pair/GridFuturesMode';

/** The kinds of bots whose creation page can open with a pair of its own. */
export enum SymbolBotType {
  GF = 'gf',
  /** Coin-margined. */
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

/** The pairs with which the creation pages of futures bots open. */
export const FBSelectedSymbol = {
  setGFSymbolInfo: (chosen: GridSymbol) => {
    gridSymbol = chosen;
  },
  getGFSymbolInfo: () => gridSymbol,

  setGFCMSymbolInfo: (chosen: CoinMarginedGridSymbol) => {
    coinMarginedGridSymbol = chosen;
  },
  getGFCMSymbolInfo: () => coinMarginedGridSymbol,

  /** From then on, the pages open with the pairs of the trade pages. */
  clear: () => {
    gridSymbol = undefined;
    coinMarginedGridSymbol = undefined;
  },

  /** For the creation page that is opened next, and for no other. */
  setCurrentSpecialSymbol: (chosen: SpecialSymbol) => {
    specialSymbol = chosen;
  },
  takeCurrentSpecialSymbol: () => {
    const taken = specialSymbol;
    specialSymbol = undefined;
    return taken;
  },
};
