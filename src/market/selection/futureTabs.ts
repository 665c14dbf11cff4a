import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { dispatch } from '@/base/store/store';
import { isCMOrCoinByCoinSymbol, symbolTransToCMSymbolInfo } from '@/market/coinMargined/coinMarginedSymbols';
import { TYPE_FUTURE_COIN_PAIR_CHANGED, TYPE_FUTURE_USDT_PAIR_CHANGED } from './selectedSymbols';

export const setFutureCoinExchangePair = (symbol: string) =>
  LocalStorage.set(LocalStorageKey.KEY_SELECTED_FUTURE_COIN_SYMBOL, symbol);
export const setFutureUsdtExchangePair = (symbol: string) =>
  LocalStorage.set(LocalStorageKey.KEY_SELECTED_FUTURE_USDT_SYMBOL, symbol);

/** Stores a futures pair as the last one of its tab: coin-margined or USDT-margined. */
export const syncFutureSymbolToFtureTab = (symbol: string) => {
  const symbolInfo = symbolTransToCMSymbolInfo(symbol);
  if (isCMOrCoinByCoinSymbol(symbol)) {
    setFutureCoinExchangePair(symbol);
    dispatch(TYPE_FUTURE_COIN_PAIR_CHANGED, symbolInfo);
  } else {
    setFutureUsdtExchangePair(symbol);
    dispatch(TYPE_FUTURE_USDT_PAIR_CHANGED, symbolInfo);
  }
};
