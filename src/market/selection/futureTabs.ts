import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { dispatch } from '@/base/store/store';
import {
  isCMOrCoinByCoinSymbol,
  symbolTransToCMSymbolInfo as findFuturesPair,
} from '@/market/coinMargined/coinMarginedSymbols';
import { TYPE_FUTURE_COIN_PAIR_CHANGED, TYPE_FUTURE_USDT_PAIR_CHANGED } from './selectedSymbols';

// These two only store the pair for the next start. `syncFutureSymbolToFtureTab` also selects it now.
export const setFutureCoinExchangePair = (symbol: string) =>
  LocalStorage.set(LocalStorageKey.KEY_SELECTED_FUTURE_COIN_SYMBOL, symbol);
export const setFutureUsdtExchangePair = (symbol: string) =>
  LocalStorage.set(LocalStorageKey.KEY_SELECTED_FUTURE_USDT_SYMBOL, symbol);

/** Remembers a pair as the last one with its kind of margin: coins or USDT. Forms for new futures bots start with it. */
export const syncFutureSymbolToFtureTab = (symbol: string) => {
  const symbolInfo = findFuturesPair(symbol);
  if (isCMOrCoinByCoinSymbol(symbol)) {
    setFutureCoinExchangePair(symbol);
    dispatch(TYPE_FUTURE_COIN_PAIR_CHANGED, symbolInfo);
  } else {
    setFutureUsdtExchangePair(symbol);
    dispatch(TYPE_FUTURE_USDT_PAIR_CHANGED, symbolInfo);
  }
};
