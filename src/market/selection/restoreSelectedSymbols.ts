import { catchError, map, type Observable, of, startWith, switchMap } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { type ActionName, dispatch } from '@/base/store/store';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { symbolTransToCMSymbolInfo as findFuturesPair } from '@/market/coinMargined/coinMarginedSymbols';
import { userChange$ } from '@/network/user/userChange';
import { defaultFutureCoinSymbol, defaultFutureSymbol, defaultSymbol } from './defaultSymbols';
import { FBSelectedSymbol } from './FBSelectedSymbol';
import {
  TYPE_FUTURE_COIN_PAIR_CHANGED,
  TYPE_FUTURE_PAIR_CHANGED,
  TYPE_FUTURE_USDT_PAIR_CHANGED,
  TYPE_TRADE_PAIR_CHANGED,
} from './selectedSymbols';
import { whenMarketLoaded } from './whenMarketLoaded';

interface Selection<Stored> {
  read: () => Observable<Stored | undefined>;
  market: Parameters<typeof whenMarketLoaded>[0];
  /** Returns undefined for delisted pairs, which `fallback` replaces. */
  find: (stored: Stored) => ExchangeSymbol | undefined;
  /** Action that selects the restored pair. */
  changed: ActionName<ExchangeSymbol | undefined>;
  fallback: ExchangeSymbol;
}

const restore = <Stored>({ read, market, find, changed, fallback }: Selection<Stored>) => {
  // Read the stored pair again when the catalogue is loaded, as the user may have selected another one by then.
  const readWhenListed = () => whenMarketLoaded(market).pipe(switchMap(read));
  read()
    .pipe(
      // Without a stored pair, use the default immediately, and update it when the catalogue is loaded.
      switchMap((stored) => (stored ? readWhenListed() : readWhenListed().pipe(startWith(undefined)))),
      map((stored) => stored && find(stored)),
      catchError(() => of(undefined)),
    )
    .subscribe((symbol) => {
      // The catalogue's record of the default pair is more recent than `fallback`.
      const defaultPair = SymbolDataProvider.getSymbol(fallback.symbol) ?? fallback;
      dispatch(changed, symbol || defaultPair);
    });
};

const restoreFuture = (
  key: string,
  changed: ActionName<ExchangeSymbol | undefined>,
  fallback: ExchangeSymbol,
) =>
  restore({
    read: () => LocalStorage.get(key),
    market: 'futurePSymbolData',
    find: findFuturesPair,
    changed,
    fallback,
  });

// Each of these functions restores one selection. Futures have three: the pair of the trade page, and the last ones of its
// coin-margined and USDT-margined tabs.
export const initExchangeSymbolInfo = () =>
  restore({
    read: LocalStorage.getExchangePair,
    market: 'spotSymbolData',
    find: ({ base, quote }) => SymbolDataProvider.getSymbol(base, quote),
    changed: TYPE_TRADE_PAIR_CHANGED,
    fallback: defaultSymbol,
  });
export const initFutureSymbolInfo = () =>
  restoreFuture(LocalStorageKey.KEY_FUTURE_EXCHANGE_PAIR, TYPE_FUTURE_PAIR_CHANGED, defaultFutureSymbol);
export const initFutureCoinSymbolInfo = () =>
  restoreFuture(
    LocalStorageKey.KEY_SELECTED_FUTURE_COIN_SYMBOL,
    TYPE_FUTURE_COIN_PAIR_CHANGED,
    defaultFutureCoinSymbol,
  );
export const initFutureUsdtSymbolInfo = () =>
  restoreFuture(
    LocalStorageKey.KEY_SELECTED_FUTURE_USDT_SYMBOL,
    TYPE_FUTURE_USDT_PAIR_CHANGED,
    defaultFutureSymbol,
  );

const initAll = () => {
  // The forms for new bots then open with the restored pairs.
  FBSelectedSymbol.clear();
  initExchangeSymbolInfo();
  initFutureSymbolInfo();
  initFutureCoinSymbolInfo();
  initFutureUsdtSymbolInfo();
};

/** Restores the selected pairs, now and after each sign-in and sign-out. */
export const initSelectedPairs = () => {
  initAll();
  // Sign-out clears the stored selection in the same tick: the microtask waits for that. Sign-in keeps it.
  userChange$.subscribe(() => queueMicrotask(initAll));
};
