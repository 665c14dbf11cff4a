import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { dispatch } from '@/base/store/store';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { symbolTransToCMSymbolInfo as findFuturesPair } from '@/market/coinMargined/coinMarginedSymbols';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { DataSubject } from './DataSubject';
import { defaultFutureSymbol } from './defaultSymbols';
import { FBSelectedSymbol } from './FBSelectedSymbol';
import { syncFutureSymbolToFtureTab as setLastPairOfMarginKind } from './futureTabs';
import { TYPE_FUTURE_PAIR_CHANGED } from './selectedSymbols';

/**
 * Selects a futures pair for the trade pages and the forms for futures bots. After a restart, it is found by `storedKey`, such as
 * "BTC.PERP/USDT_CM" for a coin-margined pair.
 */
export const selectFuturesPair = (symbolInfo: ExchangeSymbol, storedKey: string) => {
  const mode = SymbolUtils.isFuturesCMSymbol(symbolInfo) ? GridFuturesMode.coin_m : GridFuturesMode.normal;
  // For the forms of new bots.
  FBSelectedSymbol.setGFSymbolInfo({ symbolInfo, mode });
  // For the trade pages, now and after a restart.
  dispatch(TYPE_FUTURE_PAIR_CHANGED, symbolInfo);
  LocalStorage.set(LocalStorageKey.KEY_FUTURE_EXCHANGE_PAIR, storedKey);
  // The same selection as an event, which nothing in the app listens to at present.
  DataSubject.shared.next(TYPE_FUTURE_PAIR_CHANGED, symbolInfo);
};

/**
 * Selects a futures pair by its key, or the default pair if the key is unknown. The app also remembers the last coin-margined and
 * the last USDT-margined pair, for forms that only accept one of these kinds.
 */
export const changeFutureSymbolInfo = (symbol: string) => {
  setLastPairOfMarginKind(symbol);
  selectFuturesPair(findFuturesPair(symbol) ?? defaultFutureSymbol, symbol);
};
