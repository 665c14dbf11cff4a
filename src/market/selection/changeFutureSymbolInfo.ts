import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { dispatch } from '@/base/store/store';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { symbolTransToCMSymbolInfo } from '@/market/coinMargined/coinMarginedSymbols';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { DataSubject } from './DataSubject';
import { defaultFutureSymbol } from './defaultSymbols';
import { FBSelectedSymbol } from './FBSelectedSymbol';
import { syncFutureSymbolToFtureTab } from './futureTabs';
import { TYPE_FUTURE_PAIR_CHANGED } from './selectedSymbols';

/** Updates the trade pages, the forms for futures bots, and the stored selection: `stored` is a key, which may end in "_CM". */
export const select = (symbolInfo: ExchangeSymbol, stored: string) => {
  const mode = SymbolUtils.isFuturesCMSymbol(symbolInfo) ? GridFuturesMode.coin_m : GridFuturesMode.normal;
  FBSelectedSymbol.setGFSymbolInfo({ symbolInfo, mode });
  dispatch(TYPE_FUTURE_PAIR_CHANGED, symbolInfo);
  LocalStorage.set(LocalStorageKey.KEY_FUTURE_EXCHANGE_PAIR, stored);
  DataSubject.shared.next(TYPE_FUTURE_PAIR_CHANGED, symbolInfo);
};

/** Selects a futures pair such as "BTC.PERP/USDT". Selects the default pair if it is unknown. */
export const changeFutureSymbolInfo = (symbol: string) => {
  syncFutureSymbolToFtureTab(symbol);
  select(symbolTransToCMSymbolInfo(symbol) ?? defaultFutureSymbol, symbol);
};
